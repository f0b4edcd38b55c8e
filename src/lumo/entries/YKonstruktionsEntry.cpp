/*
 * Keeps a constructed element in step with what hangs on it: surcharge factors and attachments in
 * m_extensions, accessories in m_zubehoere, and the variants named in m_variantenRefs. Insertion,
 * takeover and deletion run as chains of steps over the entry and its children, and the variants
 * are told through TellVarianten. m_technikStand is the shared clock between an element and its
 * variants, so code that replaces technical data has to move it forward. The copy functions take
 * over data from variants, imports and bills of quantities, each with its own choice of what
 * stays.
 */
#include "lumo/entries/YKonstruktionsEntry.h"

#include "lumo/boq/YLvPositionsStatus.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YEntryRow.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/settlement/YPosTabEntryPreisManager.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"
#include "lumo/transfer/YTransferDatenBasis.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YRequired.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YEinheitId.h"
#include "platform/trade/YGeldServer.h"

namespace {
// Smallest step later than stand. Below 999 only the milliseconds rise; at 999 the time is counted
// in seconds of the day and split again: 10:59:59.999 gives 39600 seconds, hence 11:00:00.
Y_DateTime GetNaechsteMillisekunde(const Y_DateTime& stand) {
  const Y_Time zeit = stand.GetTime();
  if (stand.GetMillisecond() < 999) return Y_DateTime(stand.GetDate(), zeit, stand.GetMillisecond() + 1);
  const int sekunde = (zeit.GetHour() * 60 + zeit.GetMinute()) * 60 + zeit.GetSecond() + 1;
  // 23:59:59.999 gives 86400, which is no time of the same day any more, so the next day begins.
  if (sekunde == 24 * 60 * 60) return Y_DateTime(stand.GetDate().AddDays(1));
  return Y_DateTime(stand.GetDate(), Y_Time(sekunde / 3600, sekunde / 60 % 60, sekunde % 60));
}
}  // namespace

Y_KonstruktionsEntry::Y_KonstruktionsEntry(const Y_ID& kid, Y_PosTab* posTab) : Y_KonstruktivKind(kid, posTab) {
  // These defaults are for new elements only. The constructor for loading and copying leaves them
  // out, as the values come with the data.
  InitPreisBasis(Y_AtArtikelPreisBasis::Handeingabe());
  m_zuschlagPreisDarst = Y_AtZubehoerPreisDarst::EinzelPreis();
  m_einsatzBereich = Y_AtEinsatzBereich::FensterMittenbereich();
}

const Y_BelegEinstellung* Y_KonstruktionsEntry::GetBelegEinstellung() const {
  // Null outside a table, so callers have to expect that there is no setting.
  return m_posTab ? m_posTab->GetBelegEinstForKonstruktion(m_technicKey) : nullptr;
}

Y_ObjKalkKey Y_KonstruktionsEntry::GetObjKalkKey(int version) const {
  return m_materialListe.IsEmpty() ? Y_KonstruktivKind::GetObjKalkKey(version) : Y_ObjKalkKey();
}

bool Y_KonstruktionsEntry::SetPreisBasis(const Y_LStringW& key) {
  return ChangeMitZuschlaegen([&] { return Y_KonstruktivKind::SetPreisBasis(key); });
}

bool Y_KonstruktionsEntry::ChangeAuswertungToKalkulation() {
  return ChangeMitZuschlaegen([&] { return Y_KonstruktivKind::ChangeAuswertungToKalkulation(); });
}

bool Y_KonstruktionsEntry::ChangeMitZuschlaegen(const std::function<bool()>& change) {
  // Kept as a copy because change overwrites m_preisBasis, and the matching basis for the factors
  // depends on both the old and the new one.
  const Y_AtArtikelPreisBasis bisher = m_preisBasis;
  if (!change()) return false;
  Y_AtArtikelPreisBasis art;
  // The factors stay as they are if the basis is the same as before or the price manager names
  // none for this transition. Neither is a failure.
  if (m_preisBasis == bisher || !Y_PosTabEntryPreisManager::GetZuschlagFaktorPreisBasis(m_preisBasis, bisher, art))
    return true;
  for (IPosExtensionEntry* extension : m_extensions)
    if (extension->IsZuschlagFaktorEntry()) extension->SetPreisBasis(art.Get());
  return true;
}

// ---- Requirements

Y_KonstruktionsAnforderung Y_KonstruktionsEntry::GetAnforderungsDaten() const {
  // Own requirements win, then those of the document for this place of installation, then the
  // defaults for an entry without a document.
  if (m_anforderungen) return *m_anforderungen;
  return GetBeleg() ? GetBeleg()->GetAnforderungsDaten(m_einsatzBereich) : Y_KonstruktionsAnforderung(true);
}

void Y_KonstruktionsEntry::SetUseBelegAnforderungen(bool use) {
  if (use) m_anforderungen.reset();
  else m_anforderungen = GetAnforderungsDaten();
}

void Y_KonstruktionsEntry::SetAnforderungsDaten(const Y_KonstruktionsAnforderung& anforderung) {
  if (m_anforderungen) m_anforderungen = anforderung;
}

// ---- Building numbers

bool Y_KonstruktionsEntry::ContainsBaunummern() const { return m_status && m_status->ContainsBaunummern(); }

bool Y_KonstruktionsEntry::GetPosBauNummer(Y_PositionsBauNummer& nummern) const {
  return m_status && m_status->GetPositionsBaunummer(nummern);
}

bool Y_KonstruktionsEntry::SetPosBauNummer(const Y_PositionsBauNummer& nummern) {
  if (!m_status) return false;
  SetDirty(CauseBaseData);
  return m_status->SetPositionsBaunummer(nummern);
}

Y_LStringW Y_KonstruktionsEntry::GetBaunummernAsString(const Y_LStringW& separator, const X_Int32& anzahl) const {
  return m_status ? m_status->GetBaunummernAsString(separator, anzahl) : Y_LStringW();
}

// ---- The entries below

std::vector<Y_AnbauEntry*> Y_KonstruktionsEntry::GetAnbauten() const {
  std::vector<Y_AnbauEntry*> anbauten;
  for (IPosExtensionEntry* extension : m_extensions)
    if (Y_AnbauEntry* anbau = extension->GetAnbauEntry()) anbauten.push_back(anbau);
  return anbauten;
}

IPosExtensionEntry* Y_KonstruktionsEntry::FindFirstAnbauEntry(Y_ListPos& pos) const {
  return m_extensions.pFind(&IPosTabEntry::IsAnbauEntry, true, pos);
}

void Y_KonstruktionsEntry::RemoveExtensionsIf(const std::function<bool(const IPosExtensionEntry&)>& entfaellt) {
  const int vorher = m_extensions.Anzahl();
  // Runs backwards because a removal shifts the later entries: with index 2 of five gone, 3 and 4
  // move down, but they have been looked at already. Going forwards would skip one.
  for (int index = vorher - 1; index >= 0; --index)
    if (entfaellt(*m_extensions.pElement(index))) m_extensions.RemoveAt(Y_ListPos(index));
  if (m_extensions.Anzahl() != vorher) SetDirty(CauseSubPosition);
}

void Y_KonstruktionsEntry::RemoveAllAnbauEintraege() {
  // The null ID selects the factors of all attachments. They go along with the attachments, so
  // that none is left referring to an entry that is gone; factors of the position itself stay.
  RemoveAllAnbauZuschlagsFaktorEintraege({});
  RemoveExtensionsIf(&IPosTabEntry::IsAnbauEntry);
}
void Y_KonstruktionsEntry::RemoveAllZuschlagsFaktorEintraege() {
  RemoveExtensionsIf(&IPosTabEntry::IsZuschlagFaktorEntry);
}

void Y_KonstruktionsEntry::RemoveAllPosZuschlagsFaktorEintraege() {
  RemoveExtensionsIf([](const IPosExtensionEntry& extension) {
    const Y_ZuschlagFaktorEntry* zuschlag = extension.GetZuschlagFaktorEntry();
    // A null reference marks a factor that belongs to the position itself and not to one of its
    // attachments.
    return zuschlag && zuschlag->GetAnbauRef().IsNull();
  });
}

void Y_KonstruktionsEntry::RemoveAllAnbauZuschlagsFaktorEintraege(const X_Id& anbau) {
  RemoveExtensionsIf([&](const IPosExtensionEntry& extension) {
    const Y_ZuschlagFaktorEntry* zuschlag = extension.GetZuschlagFaktorEntry();
    return zuschlag && !zuschlag->GetAnbauRef().IsNull() && (anbau.IsNull() || zuschlag->GetAnbauRef() == anbau);
  });
}

bool Y_KonstruktionsEntry::ResetZubehoerMengenBezug() {
  std::ranges::for_each(m_zubehoere, Y_EntrySteps::KeepMengeMitTeilen);
  return true;
}

// ---- Life cycle

bool Y_KonstruktionsEntry::NumberOnline(bool keep) {
  // With keep, the present number survives if it is unique; otherwise, and for each new entry, the
  // agent creates one. m_posTab must be set by then.
  IPosNummerAgent* agent = m_posTab->GetPosNbrOnlineManager();
  return (keep && agent->CheckForUniquePosNbr(this, m_posNbrOnline.ToString())) ||
         agent->CreatePosNbr(this, m_posNbrOnline);
}

bool Y_KonstruktionsEntry::AfterInsert(const Y_LumoCopySettings* copy) {
  // The order counts: the first step that fails ends the insertion, and earlier ones are not taken
  // back here. The entry itself is numbered, given its schemata and its VAT before its children
  // run their own hooks.
  Y_EntrySteps::JoinSumPositionen(*this);
  if (!Y_EntrySteps::NumberPositionThreefold(*this, copy)) return false;
  if (!NumberOnline(false)) return false;
  if (!Y_EntrySteps::ApplySchemata(*this, copy)) return false;
  if (!Y_EntrySteps::ResolveMwst(*this)) return false;
  if (!Y_EntrySteps::AfterInsert(m_extensions, copy) || !Y_EntrySteps::AfterInsert(m_zubehoere, copy)) return false;
  // Comes last, so that variants refer only to an element whose steps have all succeeded.
  TellVarianten(&Y_KonstruktionsVarEntry::AddPosBezug);
  return true;
}

bool Y_KonstruktionsEntry::DoAfterUebernahme() {
  // Unlike after an insertion, existing numbers are to be kept where possible. The chain stops at
  // the first failure, so the children are reached only when the position itself is in order.
  return Y_EntrySteps::NumberPosition(*this, true) && NumberOnline(true) &&
         Y_EntrySteps::CheckMwstAfterUebernahme(*this) && Y_EntrySteps::AfterUebernahme(m_extensions) &&
         Y_EntrySteps::AfterUebernahme(m_zubehoere);
}

void Y_KonstruktionsEntry::TellVarianten(bool (Y_KonstruktionsVarEntry::*tell)(const Y_ID&)) const {
  if (!m_posTab) return;
  // A reference that is not found in the table, or leads to an entry of another kind, is passed
  // over. What the variant returns is not looked at.
  for (const Y_ID& kid : m_variantenRefs)
    if (auto* variante = dynamic_cast<Y_KonstruktionsVarEntry*>(m_posTab->pFindPosition(kid))) (variante->*tell)(m_kid);
}

void Y_KonstruktionsEntry::ChangeMwstTo(const Y_ID& mwst, const Y_ID& mwst2) {
  // The base goes first, so that the variants are told when the new keys are in place.
  Y_KonstruktivKind::ChangeMwstTo(mwst, mwst2);
  TellVarianten(&Y_KonstruktionsVarEntry::UpdatePosBezug);
}

bool Y_KonstruktionsEntry::DoAfterUpdate() {
  TellVarianten(&Y_KonstruktionsVarEntry::UpdatePosBezug);
  return true;
}

bool Y_KonstruktionsEntry::DoAfterDelete() {
  Y_EntrySteps::LeaveSumPositionen(*this);
  TellVarianten(&Y_KonstruktionsVarEntry::RemovePosBezug);
  const bool ok = Y_EntrySteps::AfterDelete(m_extensions);
  // The call stands before ok, so the accessories run their hook even if one of the extensions has
  // failed.
  return Y_EntrySteps::AfterDelete(m_zubehoere) && ok;
}

// A variant is built anew when its window is newer. So the window is, also where the computer that has built the
// variant is ahead of this one: its clock is wrong, or it stands in an office further east.
void Y_KonstruktionsEntry::RenewTechnikStand() {
  // Start from the own stamp and raise it to the latest of the variants' constructions. Should one
  // read 10:05:00.250 while the clock here says 10:00, the result is 10:05:00.251; if the clock is
  // ahead of them all, its time is taken. Even two calls within one millisecond give two different
  // stamps.
  Y_DateTime letzter = m_technikStand;
  if (m_posTab)
    for (const Y_ID& kid : m_variantenRefs)
      if (const auto* variante = dynamic_cast<const Y_KonstruktionsVarEntry*>(m_posTab->pFindPosition(kid)))
        if (const Y_KonstruktionsEntry* gebaute = variante->GetVarKonstruktion())
          letzter = std::max(letzter, gebaute->m_technikStand);
  m_technikStand = std::max(Y_DateTime::GetActualDateTime(), GetNaechsteMillisekunde(letzter));
}

// ---- Copies

void Y_KonstruktionsEntry::TakeSeither(const Y_PositionEntry& original) {
  Y_KonstruktivKind::TakeSeither(original);
  // Nothing to do unless the original has received newer technical data in the meantime. Its stamp
  // then becomes the lower limit, so that the renewed one is later than the original's as well as
  // the variants'.
  if (m_technikStand >= original.GetQorvPosInfo()) return;
  m_technikStand = original.GetQorvPosInfo();
  RenewTechnikStand();
}

void Y_KonstruktionsEntry::CopyKindFrom(const IPosTabEntry& other) {
  Y_KonstruktivKind::CopyKindFrom(other);
  // The assignment below replaces the stamp along with all other values, so the old one has to be
  // saved first.
  const Y_DateTime bisher = m_technikStand;
  GetKonstruktionsWerte() = static_cast<const Y_KonstruktionsEntry&>(other).GetKonstruktionsWerte();
  // Only an older state of the very same entry needs a new stamp. If data from 9:00 replace those
  // from 10:00, variants built at 10:00 would pass as current, so the stamp moves on beyond that.
  // A copy with another ID keeps the stamp of its source.
  if (m_technikStand >= bisher || m_kid != other.GetKid()) return;
  m_technikStand = bisher;
  RenewTechnikStand();
}

bool Y_KonstruktionsEntry::CopyFromKonstruktionsVarEntry(const IPosTabEntry* other) {
  const auto* variante = dynamic_cast<const Y_KonstruktionsVarEntry*>(other);
  const Y_KonstruktionsEntry* quelle = variante ? variante->GetVarKonstruktion() : nullptr;
  // Base data come from the variant, all the rest from the construction built for it. A variant
  // without a construction is refused before anything is changed.
  if (!quelle || !CopyBaseDataFrom(variante, false)) return false;
  // CopyKindFrom would bring the online number of the source, but this position keeps the one it
  // has.
  const Y_PosNummer online = m_posNbrOnline;
  CopyKindFrom(*quelle);
  m_posNbrOnline = online;
  if (const Y_KonstruktionsEntry* const fenster = variante->GetRefKonstruktion()) {  // as determined for both by now
    m_bearbeitungen = fenster->m_bearbeitungen;
    m_einsatzBereich = fenster->m_einsatzBereich;
    m_anforderungen = fenster->m_anforderungen;
  }
  using W = Y_PosTabEntryWerte;
  // Copies each listed member from the construction over what the base data of the variant have
  // set before.
  const auto copy = [&](auto... member) { ((GetDaten().*member = quelle->GetDaten().*member), ...); };
  copy(&W::m_skizzeDrucken, &W::m_picture, &W::m_artikelMenge, &W::m_artikelZeit, &W::m_artikelPreis,
       &W::m_artikelGewicht, &W::m_textBasis, &W::m_preisBasis);
  if (!m_extensions.CopyFrom(this, quelle->m_extensions)) return false;
  SetDirty(CauseKopie);
  // Price and text are worked out last, when quantities, price basis and extensions are all in
  // place.
  AktualisierePreisDaten();
  AktualisiereLangText();
  return true;
}

bool Y_KonstruktionsEntry::CopyFromImportedPosTabEntry(const IPosTabEntry* other) {
  const Y_ExchangeItemClass* daten = CopyImportedBaseData(other, {L"tecdaten", L"gddaten", L"technikauswertart"});
  if (!daten) return false;
  const Y_TeilLeser teile(*daten, nullptr);
  RenewTechnikStand();
  // These three stop at the first failure, but machining instructions and requirements are still
  // read afterwards; ok collects the overall result.
  bool ok = teile.Daten(L"gddaten", m_grunddaten) && teile.Daten(L"tecdaten", m_technikdaten) &&
            teile.Pflicht(L"technikauswertart", m_auswertArt);
  Y_Error error;
  ok &= Y_TransferDatenBasis::ImportiereBAnweisungen(m_bearbeitungen, daten->GetItem(L"pos_banw_list"), true, error);
  const Y_ExchangeItem* anforderungen = daten->GetItem(L"anforderungen");
  // Has to precede the import: with requirements in the data it makes sure that m_anforderungen
  // holds a value, which is dereferenced below. Without them the element falls back to those of
  // the document.
  SetUseBelegAnforderungen(!anforderungen);
  if (anforderungen) {
    YReadValue(*daten, L"einsatzbereich", m_einsatzBereich);
    ok &= Y_TransferDatenBasis::ImportiereAnforderungen(*m_anforderungen, anforderungen, error);
  }
  YReportError(error);
  return ok;
}

bool Y_KonstruktionsEntry::CopyFromLvTabEntry(const ILvTabEntry* entry) {
  if (!Y_EntrySteps::TakeLvBezug(*this, entry)) return false;
  auto status = YCreateStatusFuer(*entry);
  // Without a status nothing more happens, as the reason has been reported already.
  return status && ChangeStateTo(std::move(status));
}

std::unique_ptr<Y_PositionsStatus> YCreateStatusFuer(const ILvTabEntry& entry) {
  const Y_Menge menge = entry.GetMenge();
  const IEinheit* const einheit = menge.GetEinheit();
  // An item without any unit is refused like one with an unsuitable unit, and shows as "-" in the
  // message. The unit is checked before the number, since a number of metres says nothing about
  // pieces.
  if (!einheit || !einheit->IsStueckKompatibel()) {
    const IEinheit* const stueck = YGetEinheitenServer().GetEntry(Y_EinheitId::Stueck);
    const auto name = [](const IEinheit* eine) { return eine ? eine->GetKurzBez() : Y_LStringW(L"-"); };
    YReportError(L"ERR_EINHEITEN_NICHT_KOMPATIBEL", {name(einheit), name(stueck)});
    return nullptr;
  }
  if (!YIsStueckZahl(menge.GetValue())) {
    YReportError(L"LUMO_ERR_KEINE_STUECKZAHL", {menge.ToString()});
    return nullptr;
  }
  // The tender counts and prices them in its unit.
  return std::make_unique<Y_PositionsStatus>(Y_LvPositionsStatus::AlsStuecke(menge.GetValue()));
}

// ---- Grid and print

void Y_KonstruktionsEntry::FillRow(Y_EntryRow& row, Y_LumoAnsicht ansicht) const {
  Y_KonstruktivKind::FillRow(row, ansicht);
  // The separator ends in a line break, so that several building numbers stand below each other in
  // the cell.
  row.PosNbrOnline = {row.Normal, GetBaunummernAsString(L" \r\n")};
  row.PictureMode = row.Skizze;
}

bool Y_KonstruktionsEntry::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                              Y_FieldContainerInfo* info) const {
  // Only the first part of the key is compared. The rest goes to the technical details, which
  // resolve it themselves; keys with another beginning are left to the base.
  if (Y_LStringW kopf, rest; item.SplitKey(key, kopf, rest) && item.CompareKeys(kopf, L"POSITIONSMERKMAL_TECHNIK"))
    return m_technikInfos.FillFieldContainer(rest, item, info);
  return Y_KonstruktivKind::FillFieldContainer(key, item, info);
}
