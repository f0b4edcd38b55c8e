/*
 * Turns a position table into nested exchange items by visiting it. PosTabToExchangeItem keeps the
 * settings and starts the walk, VisitPosTab goes through the positions, and VisitEntry writes one
 * entry in a fixed order: base data, data of its level, data of its kind, then its children.
 * m_owner links the levels: it points to the item whose lists take the next entry, and
 * WriteChildren moves it down and back up. The settings must be in place before the walk, since
 * IsKonvertiert decides on names, lists, numbers and prices throughout.
 */
#include "lumo/transfer/YPosTabTransferDatenErsteller.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPositionsBauNummer.h"
#include "lumo/pricebases/YHandeingabePreisBasis.h"
#include "lumo/pricebases/YPreisAusEinzelPreisAuswertung.h"
#include "lumo/pricebases/YVerkaufsPreisBasis.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YAnbauZuschlaege.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"
#include "lumo/transfer/YMengeTransferDatenErsteller.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YEntlasse.h"
#include "platform/core/YItemParts.h"
#include "platform/screen/IRTFStream.h"
#include "platform/screen/YResource.h"

using Self = Y_PosTabTransferDatenErsteller;
using Sequence = Y_ExchangeItemSequence;

namespace {
using K = Y_EntryKinds;
// Free accessories are left out on purpose: this mask also guards the cast to Y_ZubehoerEntry in
// WriteKindData and the mapping of numbers in GetNummer.
constexpr K::Kinds s_zubehoer = K::ZubehoerEntry | K::TechnikZubehoerEntry;  // of the catalogue
// VisitEntry passes over a kind that is not in this mask without hint or error, so a new kind
// stays out of the file until it is added here.
constexpr K::Kinds s_geschrieben = K::TextEntry | K::ZwSumEntry | K::AnyArtikel | K::KonstruktionsEntry |
                                   K::AnyZubehoer | K::AnyStueckListe | K::AnbauEntry | K::ZuschlagFaktorEntry;

Y_AtMontageArt MontageArtVon(const IPosTabEntry& entry) {
  if (const Y_ArtikelDaten* artikel = YArtikelDatenVon(entry)) return artikel->m_montageArt;
  const auto* zuschlag = dynamic_cast<const Y_ZuschlagFaktorEntry*>(&entry);
  return zuschlag ? zuschlag->GetMontageArt() : Y_AtMontageArt::InFertigung();
}

// Not for positions: whatever is neither accessory nor follow-up accessory is cast to an
// extension. WriteLevelData has returned for positions before it asks.
bool IsOnlyIntern(const IPosTabEntry& entry) {
  if (entry.IsZubehoer()) return static_cast<const IZubehoerEntry&>(entry).IsInternesZubehoer();
  if (entry.IsFolgeZubehoer()) return static_cast<const IFolgeZubehoerEntry&>(entry).IsInternesZubehoer();
  return static_cast<const IPosExtensionEntry&>(entry).IsIntern();
}
}  // namespace

Self::Y_PosTabTransferDatenErsteller(Class* item, int mode, IWorkerThread* thread)
    : Y_TransferDatenErstellerBasis(item, thread), m_mode(mode) {
  m_fortschrittsText = YTextOf(L"LUMO_PROCESS_POS");
  // The reader looks for the version under the fixed key "y_postabtransferdatenersteller", so the
  // name of this class is part of the file format. Renaming it would cut the reader off from the
  // version.
  if (item) item->AddVersionEntry(GetPosTabDataVersionNbr(), StaticLowerClassName());
}

// ---- The walk

bool Self::PosTabToExchangeItem(Y_PosTab* posTab, const Y_TransferBelegExportSettings& settings) {
  if (!posTab || !m_root) return false;
  m_settings = settings;
  // The second test makes a run fail that was aborted on its way, even if the visit itself
  // reported success.
  return !HasToAbort() && posTab->Visit(*this) && !HasToAbort();
}

bool Self::VisitPosTab(Y_PosTab* posTab) {
  if (!posTab || !m_root) return false;
  m_owner = m_root;
  // The list has to be there before the first position, because VisitEntry only looks it up in
  // m_owner and fails without it.
  m_root->AddNew<Sequence>(L"posliste");
  bool ok = true;
  for (IPositionEntry* position : YHoldZeilen(*posTab)) {
    if (HasToAbort()) return false;
    ReportPositionProgress(position);
    ok &= YNamed(position->Visit(*this), m_error, position);
  }
  return ok;
}

bool Self::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // The entries below a skipped one are not visited either, since the walk goes down only through
  // WriteChildren. The hint leaves the result true, so the export as a whole does not fail.
  if (entry.IsAlternativ() || entry.IsBedarf() || kind & (FreePositionEntry | AnyImported)) {  // not of the format
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_TRANSFER_OHNE_ENTRY",
                                        {Y_LumoHelper::GetPosTabEntryIdentification(&entry)});
    return true;
  }
  if (kind == KonstruktionsVarEntry)  // which no outgoing document can take
    return YForbiddenCall();
  if (!(kind & s_geschrieben)) return true;

  // The later tests overrule the earlier ones, and what none of them catches goes to the
  // accessories. That is how a converted extension gets into "zubliste", while an unconverted one
  // goes to "posextliste".
  Y_LStringW name = L"zubliste";
  if (entry.IsPosition()) name = L"posliste";
  if (entry.IsFolgeZubehoer()) name = L"folgezubliste";
  if (entry.IsPosExtension() && !m_settings.IsKonvertiert()) name = L"posextliste";
  Sequence* const liste = YItemSequence(m_owner, name);
  if (!liste) return false;

  Class& item = liste->AddNew<Class>(GetItemName(entry, kind));
  // If the base data fail, the level data are left out, but kind and children are still written,
  // so that one run collects as many errors as it can. For the same reason WriteChildren stands
  // before "ok" in the return.
  bool ok = EntryBaseDataToExchangeItem(&entry, &item) && WriteLevelData(entry, item);
  ok &= WriteKindData(entry, kind, item);
  return WriteChildren(entry, item) && ok;
}

bool Self::WriteChildren(IPosTabEntry& entry, Class& item) {
  if (entry.IsPosition()) {
    // Converted accessories are counted afresh in each position, so this must happen before the
    // children are visited.
    m_zubehoerNr = 0;
    item.AddNew<Sequence>(L"zubliste");
    item.AddNew<Sequence>(L"posextliste");
  } else if (entry.IsZubehoer() || (entry.IsPosExtension() && m_settings.IsKonvertiert())) {
    // A converted extension takes the place of an accessory and therefore needs the list that an
    // accessory has.
    item.AddNew<Sequence>(L"folgezubliste");
  }
  // The old owner has to come back after the visit, or the next sibling would look for its list in
  // this item instead of in their common parent.
  Class* const owner = std::exchange(m_owner, &item);
  const bool ok = VisitChildren(entry, m_error);
  m_owner = owner;
  return ok;
}

Y_LStringW Self::GetItemName(const IPosTabEntry& entry, Kinds kind) const {
  if (!m_settings.IsKonvertiert()) return entry.LowerClassName();
  // Technical kinds take the names of their plain counterparts. Names, numbers and lists must
  // agree here: a surcharge becomes a free accessory, gets the number for free articles in
  // GetNummer, and lands among the accessories.
  if (kind & (TechnikArtikelEntry | KonstruktionsEntry)) return L"y_artikelentry";
  if (kind & (TechnikZubehoerEntry | AnbauEntry)) return L"y_zubehoerentry";
  if (kind == TechnikStueckListEntry) return L"y_stuecklistentry";
  return kind == ZuschlagFaktorEntry ? Y_LStringW(L"y_freezubehoerentry") : entry.LowerClassName();
}

Y_LStringW Self::GetNummer(const IPosTabEntry& entry, Kinds kind) const {
  const Y_LStringW nr = entry.GetArtikelNr();
  // The mapping applies to converted and unconverted files alike. Parts lists share the map of the
  // accessories. Kinds without a map, such as texts and free articles, keep their own number.
  if (kind & (ArtikelEntry | TechnikArtikelEntry)) return m_settings.GetMappedArtikelNr(nr);
  if (kind & (s_zubehoer | AnyStueckListe)) return m_settings.GetMappedZubehoerNr(nr);
  if (kind == KonstruktionsEntry) return m_settings.GetMappedKonstruktionsNr(nr);
  if (kind == AnbauEntry) return m_settings.GetMappedAnbautenNr(nr);
  return kind == ZuschlagFaktorEntry && m_settings.IsKonvertiert() ? YTextOf(L"STOCKSVC_FREIERARTIKEL") : nr;
}

// ---- What every entry has

bool Self::EntryBaseDataToExchangeItem(IPosTabEntry* entry, Y_ExchangeItem* ziel) {
  Class* const item = YItemClass(ziel);
  if (!entry || !item) return false;
  item->AddItem(L"stk", entry->GetStueck());
  item->AddItem(L"kurzbez", entry->GetKurzBez());
  item->AddItem(L"rabattierbar", entry->IsKundenRabattFaehig());
  item->AddItem(L"skontierbar", entry->IsSkontoFaehig());
  item->AddItem(L"posnotiz", entry->GetNotiz(IPosTabEntry::GetNotizNewLineText()));
  bool ok = PictureToExchangeItem(entry->GetPicture(), item, m_error);
  IRTFStream text;
  // The long text is written only if it could be read. Quantity and prices follow in either case,
  // and the result still remembers the failure.
  ok &= entry->GetLangText(text, Y_LumoAnsicht::Mandant()) && LangTextToExchangeItem(text, item, m_error);
  ok &= WriteMenge(*entry, *item);
  return WritePreise(*entry, *item) && ok;
}

bool Self::WriteMenge(IPosTabEntry& entry, Class& item) {
  const auto menge = entry.CreateMengenBearbeiter(false);
  if (!menge) return YFail(m_error, L"ERF_ERR_MENGENBEARBEITER_CREATION_FAILED", entry);
  Y_MengeTransferDatenErsteller ersteller(&item, m_mode, m_thread);
  return ersteller.MengeToExchangeItem(menge.get(), m_settings) || YFail(m_error, ersteller.GetError());
}

bool Self::WritePreise(IPosTabEntry& entry, Class& item) {
  const auto preis = entry.CreatePreisBearbeiter(Y_LumoAnsicht::Mandant(), Y_PosTabEntryPreis::Default());
  if (!preis) return YFail(m_error, L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", entry);
  const auto add = [&](const Y_LStringW& key, Y_Currency betrag) { item.AddItem(key, betrag); };
  item.AddItem(L"preismodus", m_mode == ModeAustauschBeleg ? Y_LStringW(L"AUSTAUSCH") : Y_LStringW(L"BESTELLUNG"));
  // Only the exchange mode sends these six amounts. An order carries the article price, its
  // correction and the two bases below.
  if (m_mode == ModeAustauschBeleg) {
    add(L"l_preis", preis->GetLPreis());
    add(L"ek_preis", preis->GetEkPreis());
    add(L"vk_preis", preis->GetVkBasisPreis());
    add(L"rab_int_betrag", preis->GetRabattBetragIntern());
    add(L"grd_preis", preis->GetGrundPreis());
    add(L"rab_betrag", preis->GetRabattBetragExtern());
  }
  add(L"a_preis", preis->GetArtikelPreis());
  // The item is missing if the price was not corrected, so its presence alone tells the receiver
  // of a deviation.
  if (preis->HasArtikelPreisAbweichung()) item.AddItem(L"artikelpreiskorrigiert", preis->GetKorrArtikelPreis());
  if (preis->GetPreisBasis()) WritePreisBasis(*preis->GetPreisBasis(), item);
  if (preis->GetAuswerteBasis()) WriteAuswerteBasis(*preis->GetAuswerteBasis(), entry.IsTechnikEntry(), item);
  return true;
}

void Self::WritePreisBasis(const IPreisBasis& basis, Class& item) const {
  const bool vonHand = m_settings.IsKonvertiert();
  const Y_VerkaufsPreisBasis* const verkauf = basis.GetVerkaufsPreisBasis();
  item.AddItem(L"vk_formel", basis.GetVkPreisFormel());
  item.AddItem(L"preisbasis_art", vonHand ? Y_HandeingabePreisBasis::StaticClassName() : basis.ClassName());
  // Past this line either the file is converted or "verkauf" is set, which the last line relies on
  // when it asks for the profit rate. Any other basis ends with its formula and class name. A
  // converted file sends the cost rates too, but a profit rate of 0.
  if (!vonHand && !verkauf) return;
  item.AddItem(L"varkst_satz", basis.GetVarKostenSatz());
  item.AddItem(L"fixkst_satz", basis.GetFixKostenSatz());
  item.AddItem(L"gewinn_satz", vonHand ? 0.0 : verkauf->GetGewinnSatz());
}

void Self::WriteAuswerteBasis(const IAuswerteBasis& basis, bool technik, Class& item) const {
  // All three conditions must hold. A plain article keeps the class name of its evaluation even in
  // a converted file, and so does a technical entry with another evaluation.
  const bool alsEinzelPreis =
      m_settings.IsKonvertiert() && technik && (basis.IsMaterialUndZeitenAuswertung() || basis.IsXTechnikAuswertung());
  item.AddItem(L"auswertbasis_art",
               alsEinzelPreis ? Y_PreisAusEinzelPreisAuswertung::StaticClassName() : basis.ClassName());
  item.AddItem(L"preistab_nr", basis.GetPreisTabKurzBez());
  item.AddItem(L"preistab_formel", basis.GetPreisTabFormelUntranslated());
  item.AddItem(L"verschnittsatz", basis.GetVerschnittSatz());
}

// ---- What its level has

bool Self::WriteLevelData(const IPosTabEntry& entry, Class& item) {
  if (entry.IsPosition()) return WritePositionData(static_cast<const IPositionEntry&>(entry), item);
  // In a converted file accessories and extensions share one count, as they share one list: two
  // accessories followed by an extension become 1, 2 and 3. Follow-up accessories do not raise it.
  if (m_settings.IsKonvertiert() && !entry.IsFolgeZubehoer()) item.AddItem(L"zub", MakeString(++m_zubehoerNr));
  else if (entry.IsZubehoer()) item.AddItem(L"zub", entry.GetPosNbr().ToString());
  item.AddItem(L"intern", IsOnlyIntern(entry));
  return item.AddItem(L"preis_darst", entry.GetPreisDarst().Get());
}

bool Self::WritePositionData(const IPositionEntry& position, Class& item) {
  item.AddItem(L"pos", position.GetPosNbr().ToString());
  item.AddItem(L"pos_lv", position.GetPosNbrArchitekt().ToString());
  item.AddItem(L"pos_int", position.GetPosNbrIntern().ToString());
  bool ok = HinweisToExchangeItem(position.GetHinweisText(), &item, m_error);
  // The item names given to the dates matter: the reader drops a date of a position only if the
  // document has one of the same name and value.
  Sequence& termine = item.AddNew<Sequence>(L"termine");
  ok &= TerminToExchangeItem(position.GetLieferTermin(), L"y_liefertermin", &termine, m_error);
  return TerminToExchangeItem(position.GetMontageTermin(), L"y_montagetermin", &termine, m_error) && ok;
}

// ---- What its kind has

bool Self::WriteKindData(const IPosTabEntry& entry, Kinds kind, Class& item) {
  item.AddItem(L"nr", GetNummer(entry, kind));
  if (kind & (TextEntry | ZwSumEntry)) return true;
  // Constructions and attachments get this item only when converted, since they then pass for
  // articles and accessories. MontageArtVon falls back on InFertigung for entries that hold no
  // such value.
  if (m_settings.IsKonvertiert() || !(kind & (KonstruktionsEntry | AnbauEntry)))
    item.AddItem(L"montageart", MontageArtVon(entry).Get());

  if (kind & (ZuschlagFaktorEntry | AnbauEntry) && !m_settings.IsKonvertiert())
    WriteAnbau(static_cast<const IPosExtensionEntry&>(entry), item);
  // Without the technique module the receiver could not use technical data, so a converted file
  // leaves them out entirely.
  bool ok = m_settings.IsKonvertiert() || WriteTechnik(entry, kind, item);
  if (kind & (FreeArtikelEntry | FreeZubehoerEntry))
    ok &= LieferInfoToExchangeItem(&item.AddNew<Class>(L"lieferinfo"), entry.GetLieferInfo());
  if (kind & s_zubehoer)
    ok &= WriteBearbeitungen(static_cast<const Y_ZubehoerEntry&>(entry).GetBearbeitungsListe(), item);
  if (kind & AnyStueckListe)
    ok &= WriteBearbeitungen(static_cast<const Y_StueckListEntry&>(entry).GetBearbeitungsListe(), item);
  return ok;
}

// Which attachment it is, or its surcharge belongs to: by the number that it is sent under, and of several with that
// number by its place among them.
void Self::WriteAnbau(const IPosExtensionEntry& extension, Class& item) const {
  // An attachment stands for itself, a surcharge for the attachment it belongs to. A surcharge
  // without one writes nothing here.
  const IPosExtensionEntry* const anbau = extension.IsAnbauEntry() ? &extension : YGetAnbau(extension);
  if (!anbau) return;
  const Y_LStringW nummer = GetNummer(*anbau, AnbauEntry);
  if (anbau != &extension) item.AddItem(L"anbauref", nummer);
  // The numbers are compared as sent, so two attachments that differ here but map to the same
  // number count as equal. With attachments sent as A, B, A the third gets "anbaustelle" 2, and so
  // does a surcharge on it, next to "anbauref" A. B is unique and gets no place.
  std::vector<const IPosExtensionEntry*> gleiche;
  for (const IPosExtensionEntry* const andere : *extension.GetOwnerPosition()->GetPosExtensionListe())
    if (andere->IsAnbauEntry() && GetNummer(*andere, AnbauEntry) == nummer) gleiche.push_back(andere);
  if (gleiche.size() > 1) item.AddItem(L"anbaustelle", int(std::ranges::find(gleiche, anbau) - gleiche.begin()) + 1);
}

template <class Entry>
bool Self::WriteServiceStatus(const Entry& entry, Class& item) {
  Y_TechnikPosStatus status;
  // The status is written even if the export fails, and the failure still reaches the caller
  // through "ok".
  const bool ok = Y_BelegManager::ExportServiceBasedEntry(Y_LumoHelper::GetDefaultWorkSpace(), &entry, status, m_error);
  return TechnikPosStatusToExchangeItem(status, &item, m_error) && ok;
}

bool Self::WriteTechnik(const IPosTabEntry& entry, Kinds kind, Class& item) {
  // An entry without a technical part is no error, as this method is called for plain articles and
  // accessories too.
  const Y_TechnikTeil* const teil = Y_TechnikTeil::Von(&entry);
  if (!teil) return true;
  item.AddItem(L"teckey_t", teil->GetTecEntryDesc());
  item.AddItem(L"tecdaten", X_Blob(teil->GetTechnikdaten()));
  // Only these two kinds may be cast to Y_KonstruktivTeil. Widening the mask needs a look at the
  // class of the new kind.
  if (kind & (KonstruktionsEntry | AnbauEntry))
    item.AddItem(L"gddaten", X_Blob(static_cast<const Y_KonstruktivTeil*>(teil)->GetGrunddaten()));
  // The reader adds this item as false to the same two kinds when a file is older than version 7,
  // so both places must name the same kinds.
  if (kind & (TechnikArtikelEntry | AnbauEntry)) item.AddItem(L"servicebased", entry.IsServiceBased());
  bool ok = TechnikKeyToExchangeItem(teil->GetTechnicKey(), &item, m_error);
  ok &= TechnikAuswArtToExchangeItem(teil->GetAuswertBasis(), &item, m_error);

  if (kind == KonstruktionsEntry) ok &= WriteKonstruktion(static_cast<const Y_KonstruktionsEntry&>(entry), item);
  if (kind == TechnikArtikelEntry && entry.IsServiceBased())
    ok &= WriteServiceStatus(static_cast<const Y_TechnikArtikelEntry&>(entry), item);
  if (kind == AnbauEntry && entry.IsServiceBased()) {
    const auto& anbau = static_cast<const Y_AnbauEntry&>(entry);
    ok &= WriteServiceStatus(anbau, item);
    ok &= MassVorgabenToExchangeItem(anbau.GetAnbauMassVorgaben(), &item, m_error);
    ok &= LieferInfoToExchangeItem(&item.AddNew<Class>(L"lieferinfo"), anbau.GetLieferInfo());
  }
  return ok;
}

bool Self::WriteKonstruktion(const Y_KonstruktionsEntry& konstruktion, Class& item) {
  if (!konstruktion.GetEinsatzBereich().IsEmpty())
    item.AddItem(L"einsatzbereich", konstruktion.GetEinsatzBereich().Get());
  const bool ok =
      AnforderungenToExchangeItem(&item.AddNew<Class>(L"anforderungen"), konstruktion.GetAnforderungsDaten());
  if (Y_PositionsBauNummer nummern; konstruktion.ContainsBaunummern() && konstruktion.GetPosBauNummer(nummern)) {
    // The entries of the list hold nothing but the number, so their order is what ties them to the
    // pieces. Unsorted, a number could end up at the wrong piece.
    nummern.Sort(Y_PositionsBauNummer::SortByStkNr);
    Sequence& liste = item.AddNew<Sequence>(L"pos_baunr_list");  // also of a piece without one: the receiver counts
    for (const Y_BauNummerEintrag* eintrag : nummern.GetConstIterator())
      liste.AddItem(L"pos_baunr", eintrag->GetBauNummer());
  }
  return WriteBearbeitungen(konstruktion.GetBearbeitungsListe(), item) && ok;
}

bool Self::WriteBearbeitungen(const Y_ArtikelBAnweisungListe& liste, Class& item) const {
  // If the settings do not ask for instructions, this counts as success and not even an empty list
  // is written.
  return !m_settings.HasToExportBAnweisungen() ||
         BAnweisungenToExchangeItem(&item.AddNew<Sequence>(L"pos_banw_list"), liste);
}
