/*
 * Walks the position table of a document and sends each entry that passes the kind filter to
 * WriteEntry of the derived class. VisitPosTab loops over the positions, VisitEntry counts and
 * writes, and the two methods for child entries let the helper come back to VisitEntry for what
 * lies below. The rest supplies derived classes with head values, title, currency and prices;
 * GetWaehrung, GetRunder and WriteTitel read m_beleg, which has to be set before.
 */
#include "lumo/erp/YErpBelegDatenErsteller.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/subentries/IZubehoerEntry.h"
#include "platform/appfw/YSettings.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YErpDatenExport.h"

// ---- The walk

bool Y_ErpBelegDatenErsteller::VisitPosTab(Y_PosTab* posTab) {
  if (!posTab) return false;
  YGetActiveErrorHandler().HandleHints(Y_LumoVisitorHelper::GetUnzugeordnete(*posTab, s_ansicht));
  int index = 0;
  return Y_LumoVisitorHelper::ForEachZeile(*posTab, [&](IPositionEntry& position) {
    // An abort ends the walk like a failure, but no error is set here.
    if (HasToAbort()) return false;
    ReportFortschritt(position.GetPosNbr().ToString(), ++index, posTab->Anzahl());
    return YNamed(position.Visit(*this), GetError(), &position);
  });
}

bool Y_ErpBelegDatenErsteller::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (!(kind & (AnyGoods | ZuschlagFaktorEntry))) return true;
  if (!YPositionVon(entry)) return false;  // a host may pass an accessory that it has taken out
  // The counters go up before WriteEntry, so it sees the number of the current entry; the child
  // methods reset them for each owner. For a position with two accessories, the second with three
  // parts, the last part is written with m_zubehoer 2 and m_folgeZubehoer 3.
  m_extension += entry.IsPosExtension();
  m_zubehoer += entry.IsZubehoer();
  m_folgeZubehoer += entry.IsFolgeZubehoer();
  // The children are visited even when the entry's own rows failed; &= keeps the failure, and
  // VisitPosTab then stops after this position.
  bool ok = WriteEntry(entry, kind);
  if (entry.IsPosition()) ok &= VisitPosChildEntrys(static_cast<IPositionEntry*>(&entry));
  if (entry.IsZubehoer()) ok &= VisitSubPosChildEntrys(static_cast<IZubehoerEntry*>(&entry));
  return ok;
}

bool Y_ErpBelegDatenErsteller::VisitPosChildEntrys(IPositionEntry* position) {
  m_extension = m_zubehoer = 0;
  return Y_LumoVisitorHelper::VisitPosChildEntrys(position, *this, GetError());
}

bool Y_ErpBelegDatenErsteller::VisitSubPosChildEntrys(IZubehoerEntry* zubehoer) {
  m_folgeZubehoer = 0;
  return Y_LumoVisitorHelper::VisitSubPosChildEntrys(zubehoer, *this, GetError());
}

bool Y_ErpBelegDatenErsteller::Fail(const Y_LStringW& key, const IPosTabEntry& entry) {
  return YFail(GetError(), key, {Y_LumoHelper::GetPosTabEntryIdentification(&entry, true)});
}

std::unique_ptr<Y_PosTabEntryPreis> Y_ErpBelegDatenErsteller::CreatePreis(IPosTabEntry& entry, int level) {
  auto preis = entry.CreatePreisBearbeiter(s_ansicht, level);
  if (!preis) Fail(L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", entry);
  return preis;
}

// ---- The document

const Y_Waehrung* Y_ErpBelegDatenErsteller::GetWaehrung() const {
  return m_beleg ? &m_beleg->GetWaehrung(s_ansicht) : nullptr;
}
// GetWaehrung() is null exactly when m_beleg is, so this one test covers the dereference.
const IRunder* Y_ErpBelegDatenErsteller::GetRunder() const { return m_beleg ? GetWaehrung()->GetRunder() : nullptr; }

bool Y_ErpBelegDatenErsteller::WriteTitel(const Y_LStringW& key) {
  return m_beleg &&
         Y_ErpLumoDatenErsteller::WriteTitel(key, {m_beleg->GetBelegArt().GetT(), m_beleg->GetBelegNummer()});
}

bool Y_ErpBelegDatenErsteller::WriteFormatInfoToExchangeItem(const IBeleg* beleg, Y_ExchangeItem* item) {
  return beleg && YItemClass(item) &&
         Y_ErpDatenExportHelper::WriteFormatInfoToExchangeItem(beleg->GetRegschema(s_ansicht),
                                                               &beleg->GetWaehrung(s_ansicht),
                                                               beleg->GetIsoSprachCode(s_ansicht), *YItemClass(item));
}

auto Y_ErpBelegDatenErsteller::GetAllgemeineWerte(const IBeleg& beleg, std::span<const Y_LStringW> keys) -> Werte {
  // The whole map is built whatever the keys ask for, so the document needs a process in each
  // case. The editor may be missing and then gives an empty text.
  const std::map<Y_LStringW, Y_LStringW> kopf{
      {L"KUNDENNUMMER", beleg.GetGpNummer(false)},
      {L"VORGANGSNUMMER", beleg.GetVorgang()->GetVorgangsNummer()},
      {L"VORGANGSBEZEICHNUNG", beleg.GetVorgang()->GetBezeichnung(L" ")},
      {L"BELEGNUMMER", beleg.GetBelegNummer()},
      {L"BELEGART", beleg.GetBelegArt().GetT()},
      {L"BELEGBEZEICHNUNG", beleg.GetBezeichnung({})},
      {L"BELEGDATUM", beleg.GetBelegDatum().GetValue().ToString()},
      {L"WAEHRUNGISOCODE", beleg.GetMandantenWaehrung().GetIsoCode()},
      {L"LUMO_BEARBEITER", beleg.GetBearbeiter() ? beleg.GetBearbeiter()->GetName() : Y_LStringW()}};
  Werte werte;
  // The caller's keys set the order of the values. at() throws std::out_of_range for a key that is
  // not in the map above.
  for (const Y_LStringW& key : keys) werte.emplace_back(key, kopf.at(key));
  const Y_Anschrift& anschrift = beleg.GetAnschrift();
  werte.insert(werte.end(), {{L"ANSCHRIFT_NAME1", anschrift.GetVorname()},
                             {L"ANSCHRIFT_NAME2", anschrift.GetName()},
                             {L"ANSCHRIFT_NAME3", anschrift.GetZusatz()},
                             {L"ANSCHRIFT_STRASSE", anschrift.GetStrasse()},
                             {L"ANSCHRIFT_PLZ", anschrift.GetPlzStrasse()},
                             {L"ANSCHRIFT_ORT", anschrift.GetOrt()}});
  return werte;
}
