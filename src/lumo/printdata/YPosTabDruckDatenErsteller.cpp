/*
 * Turns a position table into nested exchange items for printing, as seen by one side of the
 * business. DoWork stores view and text format, VisitPosTab fetches the VAT settings and opens the
 * lists, and the walk then sends entries through VisitEntry and Print to EntryToExchangeItem,
 * which picks the steps by kind. Positions and the entries below them share the base data and the
 * price data, but get their numbers differently. Texts that are missing in the chosen view are
 * noted on the way and reported after the walk. The CE texts are gathered beside the positions, in
 * one list for the table.
 */
#include "lumo/printdata/YPosTabDruckDatenErsteller.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YOhneWare.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/printdata/YDruckItem.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/takeover/YPositionsUebernahmeManager.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/core/YErrorHandler.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YYtradeModulHelper.h"

using namespace Y_DruckItem;

namespace {
using Item = Y_ExchangeItemClass;

// Whether the entry is an alternative or a supplement, and of which group; its text may be null.
void AddGruppe(Item& info, const Y_LStringW& key, bool trifftZu, const Y_NachtragsText* gruppe,
               const Y_LStringW& sprache) {
  // Flag, key and text block are written in either case, so a reader finds the same structure for
  // an ordinary entry. The content is added just where the flag is true; without a group it is
  // then made from an empty text. The result of reading the text is not looked at, so a failure
  // there does not fail the entry.
  info.AddItem(key, trifftZu);
  info.AddItem(L"schluessel", gruppe ? X_String(gruppe->GetKurzBez()) : X_String());
  Item& druckText = info.AddNew<Item>(L"drucktext");
  Y_ArchiveRef text;
  if (gruppe) gruppe->GetText().GetText(sprache, text, NoError());
  if (trifftZu) druckText.AddItem(L"content", X_Blob(text));
}

// The four keys are written with or without a predecessor. Document and position are looked up
// separately, and "uebernommen" depends on the position alone.
void AddVorgaenger(Item& info, const IPositionEntry& position) {
  const IBeleg* const beleg = Y_PositionsUebernahmeManager::GetVorgaengerBeleg(&position);
  const IPositionEntry* const vorgaenger = Y_PositionsUebernahmeManager::GetVorgaengerPosition(&position);
  info.AddItem(L"uebernommen", vorgaenger != nullptr);
  info.AddItem(L"positionsnummer", vorgaenger ? X_String(vorgaenger->GetPosNbr().ToString()) : X_String());
  info.AddItem(L"belegnr", YGetBelegNummer(beleg));
  info.AddItem(L"belegart", beleg ? X_String(beleg->GetBelegArt().Get()) : X_String());
}
}  // namespace

bool Y_PosTabDruckDatenErsteller::DoWork(Y_PosTab* posTab, const Y_LumoAnsicht& ansicht,
                                         const Y_AtLangtextExportFormat& textFormat, const Y_AtPictureExportFormat&) {
  // View and format have to be set before the walk, because the long texts, sums and prices of the
  // entries are read with them.
  m_ansicht = ansicht;
  m_textFormat = textFormat;
  return VisitPosTab(posTab);
}

bool Y_PosTabDruckDatenErsteller::VisitPosTab(Y_PosTab* posTab) {
  if (!posTab) return false;
  // The price steps use this pointer without a check of their own, so a table without settings is
  // refused here, before a list is opened.
  m_mwstSettings = posTab->GetMwstSettings();
  if (!m_mwstSettings) return YFail(GetError(), L"ERF_ERR_MWST_SYSTEM_MISSING");
  BeginPositionen(*GetZiel());
  // The sequence belongs to the target item; the member merely points to it, so that constructions
  // anywhere in the table can add to the same one.
  m_ceTexte = &GetZiel()->AddNew<Y_ExchangeStringKeySequence>(L"ce_text_zuordnungen");
  YGetActiveErrorHandler().HandleHints(Y_LumoVisitorHelper::GetUnzugeordnete(*posTab, m_ansicht));
  // The result is kept until the untranslated texts are reported, which thus happens after a
  // failed walk as well.
  const bool ok = VisitPositions(posTab, GetError(), GetWorkerThread());
  ReportUnuebersetztes();
  return ok;
}

bool Y_PosTabDruckDatenErsteller::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind & AnyImported || YIsLeereSumme(entry)) return true;
  // An accessory or parts list whose amount is shown by a sum is passed over together with its
  // children, as they would be visited from its own item.
  if (kind & (ZubehoerEntry | TechnikZubehoerEntry | AnyStueckListe) && entry.IsSummiertesZubehoer()) {
    if (kind & AnyStueckListe) CountAndNumber(entry);  // in a parts list the lines after it keep their numbers
    return true;
  }
  // These kinds are dropped from the list when their data fail. Others stay in it incomplete, and
  // in both cases the failure is passed on.
  return Print(entry, kind, TextEntry | ZwSumEntry | FreePositionEntry | AnyStueckListe);
}

bool Y_PosTabDruckDatenErsteller::EntryToExchangeItem(IPosTabEntry& entry, Kinds kind, Item& item) {
  // A break has no data: its empty item, named by its class, is all that is printed of it.
  if (kind == UmbruchEntry) return true;
  if (kind == TextEntry) return BasePosTabEntryDataToExchangeItem(entry, item);
  if (kind == ZwSumEntry) return ZwSumEntryDataToExchangeItem(entry, item);
  // Positions bring their own number, entries below them draw a running one; the two paths meet
  // again for the article numbers.
  auto* const position = entry.IsPosition() ? static_cast<IPositionEntry*>(&entry) : nullptr;
  bool ok = position ? PositionEntryDataToExchangeItem(*position, item) : SubEntryDataToExchangeItem(entry, item);
  // Free positions and surcharge factors end here, without article numbers, dates or children.
  if (kind & (FreePositionEntry | ZuschlagFaktorEntry)) return ok;

  item.AddItem(L"vkartikelnummer", entry.GetArtikelNr());
  item.AddItem(L"vkartikelnummerintern", entry.GetArtikelNrIntern());
  if (kind == KonstruktionsEntry)
    ok &= KonstruktionsDataToExchangeItem(static_cast<Y_KonstruktionsEntry&>(entry), item);
  if (position) {
    ok &= YAddObject(item, L"liefertermin", position->GetLieferTermin());
    ok &= YAddObject(item, L"montagetermin", position->GetMontageTermin());
  }
  // The children come last, after the entry has drawn its number, because follow-up accessories
  // build theirs from the current count of the accessory above them.
  if (kind & Parents) ok &= KinderToExchangeItem(entry, item, GetError());
  return ok;
}

bool Y_PosTabDruckDatenErsteller::BasePosTabEntryDataToExchangeItem(const IPosTabEntry& entry, Item& item) {
  item.AddItem(L"obj_id", entry.GetKid());
  item.AddItem(L"posanzahl", entry.GetStueck());
  item.AddItem(L"kurzbezeichnung", entry.GetKurzBez());
  item.AddItem(L"sortierkennzeichen", entry.GetSortKz());
  item.AddItem(L"warentarifnummer", entry.GetLieferInfo().GetWarenTarifNr());
  item.AddItem(L"notiz", entry.GetNotiz(IPosTabEntry::GetNotizNewLineText()));
  // A failing picture ends the method here, so the keys below, the long text among them, are then
  // absent.
  if (!YAddObject(item, L"picture", entry.GetPicture())) return false;
  item.AddItem(L"skizzedrucken", entry.IsSkizzeDruckenAktiv());
  AddZuordnungen(item,
                 {entry.GetWarenGruppe(), entry.GetProvision(), entry.GetErloeskonto(), entry.GetFibuKostenStelle()});
  IRTFStream text, anderer;
  if (!PosArtDataToExchangeItem(entry, item) || !entry.GetLangText(text, m_ansicht)) return false;
  // An empty text is suspicious if the other view has one: that text is noted as untranslated.
  // Internal entries are exempt. The empty text itself is still handed to AddLangText and is no
  // failure.
  const bool ohneText = text.IsEmpty() && !entry.GetDaten().m_intern;
  if (ohneText && entry.GetLangText(anderer, m_ansicht.Andere())) NoteUnuebersetztes(anderer);
  return AddLangText(item, text);
}

bool Y_PosTabDruckDatenErsteller::PosArtDataToExchangeItem(const IPosTabEntry& entry, Item& item) const {
  const Y_PosTabEntryArt& art = *entry.GetPosArt();
  // Two kinds of type are in play: alternative and "bedarf" follow the type to be shown, the
  // supplement follows the entry's own type.
  const Y_PosTabEntryArt& gezeigte = YGetGezeigteArt(entry);
  const IBeleg* const beleg = entry.GetPosTab() ? entry.GetPosTab()->GetOwner() : nullptr;
  const Y_NachtragsText *alternative = nullptr, *nachtrag = nullptr;
  Y_LStringW sprache;
  // Without a document or its process there are no group texts and no language, but the three
  // blocks below are still written with their flags.
  if (const Y_VkVorgang* const vorgang = beleg ? beleg->GetVorgang() : nullptr) {
    if (gezeigte.IsAlternativ())
      alternative = vorgang->GetAlternativenTexte().pFindKey(gezeigte.GetAlternativBeschreibungKey());
    if (art.IsNachtrag()) nachtrag = vorgang->GetNachtragsTexte().pFindKey(art.GetNachtragsBeschreibungKey());
    sprache = m_ansicht.IsMandantActive() ? vorgang->GetMandantenIsoSprachCode() : vorgang->GetGpIsoSprachCode();
  }
  AddGruppe(item.AddNew<Item>(L"alternativinfo"), L"alternativ", gezeigte.IsAlternativ(), alternative, sprache);
  AddGruppe(item.AddNew<Item>(L"nachtragsinfo"), L"nachtrag", art.IsNachtrag(), nachtrag, sprache);
  return item.AddNew<Item>(L"bedarfinfo").AddItem(L"bedarf", gezeigte.IsBedarf());
}

bool Y_PosTabDruckDatenErsteller::ZwSumEntryDataToExchangeItem(const IPosTabEntry& entry, Item& item) {
  if (!BasePosTabEntryDataToExchangeItem(entry, item)) return false;
  // Without prices the key is kept and gets a null value.
  const X_Currency summe = m_ohnePreise ? X_Currency() : entry.GetAuszuweisendenGesamtPreis(m_ansicht);
  return item.AddNew<Item>(L"druckpreise").AddItem(L"gesamtpreis", summe);
}

bool Y_PosTabDruckDatenErsteller::PositionEntryDataToExchangeItem(IPositionEntry& position, Item& item) {
  // A position without a state fails before any key is written.
  if (!position.GetPosState() || !BasePosTabEntryDataToExchangeItem(position, item)) return false;
  const Y_LStringW nummer = position.GetPosNbr().ToString();
  item.AddItem(L"positionsnummer", nummer);
  item.AddItem(L"posnummerarchitekt", position.GetPosNbrArchitekt().ToString());
  item.AddItem(L"posnummerintern", position.GetPosNbrIntern().ToString());
  item.AddItem(L"identification", nummer);
  AddBaunummern(item, position);
  AddVorgaenger(item.AddNew<Item>(L"vorgaengerinfo"), position);
  return PreisDataToExchangeItem(position, item);
}

bool Y_PosTabDruckDatenErsteller::SubEntryDataToExchangeItem(IPosTabEntry& entry, Item& item) {
  // Drawn first, so that an entry whose data fail still counts and the numbers after it do not
  // shift. It may be called once per entry, as each call counts on.
  const Y_LStringW nummer = CountAndNumber(entry);
  if (!BasePosTabEntryDataToExchangeItem(entry, item)) return false;
  // This is the entry's own number; the running number goes into "identification".
  if (entry.IsZubehoer()) item.AddItem(L"unterpositionsnummer", entry.GetPosNbr().ToString());
  item.AddItem(L"intern", entry.GetDaten().m_intern);
  item.AddItem(L"preisdarstellung", entry.GetPreisDarst().Get());
  item.AddItem(L"identification", nummer);
  return PreisDataToExchangeItem(entry, item);
}

bool Y_PosTabDruckDatenErsteller::KonstruktionsDataToExchangeItem(const Y_KonstruktionsEntry& konstruktion,
                                                                  Item& item) {
  item.AddItem(L"posnummeronline", konstruktion.GetPosNbrOnline().ToString());
  item.AddItem(L"range_of_use", konstruktion.GetEinsatzBereich().Get());
  bool ok = AddLeistung(item, konstruktion);
  ok &= YAddList(item, L"cetextzuordnungen", konstruktion.GetCETextListe());
  // The call stands to the left of && so that the CE texts are gathered even if an earlier step
  // failed.
  return CETextZuordnungenToExchangeItem(konstruktion) && ok;
}

bool Y_PosTabDruckDatenErsteller::CETextZuordnungenToExchangeItem(const Y_KonstruktionsEntry& konstruktion) {
  for (const Y_CETextZuordnung& zuordnung : konstruktion.GetCETextListe()) {
    const Y_LStringW nummer = zuordnung.GetCETextNr();
    // The first construction with a number supplies its texts. If three constructions name the
    // same number, the texts are read once and the other two are passed over here.
    if (m_ceTexte->GetItemByKey(nummer)) continue;
    Y_ArchiveRef ceText, leText;
    // A failure ends the loop, so the remaining texts of this construction are not gathered. The
    // number was not entered, and a later construction that names it will try again.
    if (!Y_LumoHelper::GetCEText(Y_LumoHelper::GetDefaultWorkSpace(), zuordnung.GetCETextRef().ToKid(),
                                 konstruktion.GetIsoSprachCode(m_ansicht), ceText, leText))
      return false;
    auto texte = std::make_unique<Item>(L"ce_text_zuordnung");
    texte->AddItem(L"ce_text", X_Blob(ceText));
    texte->AddItem(L"le_text", X_Blob(leText));
    m_ceTexte->AddItem(nummer, std::move(texte));
  }
  return true;
}
