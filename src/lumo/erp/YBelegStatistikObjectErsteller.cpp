/*
 * Fills one Y_BelegStatistik from a document: first the head, then the numbers of the documents it
 * came from, then the records for entries and totals lines. DoWork keeps the wanted component keys
 * and visits the document, and VisitBeleg decides by kind whether there is anything to fill. The
 * result stays in m_statistik until it is handed over, so a new run begins by dropping the last
 * one. Errors go to GetError(), while findings that do not stop the work go to GetHint().
 */
#include "lumo/erp/YBelegStatistikObjectErsteller.h"

#include "lumo/crm/YBelegUrBelegDatenErsteller.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/documents/YTransferBeleg.h"
#include "lumo/erp/YPosTabStatistikObjectErsteller.h"
#include "lumo/erp/YSumTabStatistikObjectErsteller.h"
#include "lumo/erp/YZuAbschlagVerrechner.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "platform/trade/YAtSqlExportKomponente.h"
#include "platform/trade/YStammdaten.h"

namespace {
// A null satz leaves both texts as they were, so a document without a default account or cost
// centre keeps the initial values.
void FillStammsatz(const Y_Stammsatz* satz, Y_LStringW& key, Y_LStringW& bezeichnung) {
  if (!satz) return;
  key = satz->GetKurzBez();
  bezeichnung = satz->GetLangBez();
}

void FillEinstellungen(const IBeleg& beleg, Y_BelegStatistik& statistik) {
  statistik.DoppelBerechnung = beleg.GetMwstSettings().IsDoppelBerechnungAktiv();
  statistik.MwstBerechnungsArt = beleg.GetMwstSettings().GetMwstBerechnungsArt().Get();
  statistik.KalkSchemaKurzBez = beleg.GetKalkulationsSchema().GetKurzBez();
  statistik.KalkSchemaLangBez = beleg.GetKalkulationsSchema().GetLangBez();
  const Y_Rabattschema& rabatte = beleg.GetRabattEinstellungen().GetRabattSchema();
  statistik.RabattSchemaName = rabatte.GetRabattSchemaName();
  statistik.RabattSchemaBez = rabatte.GetRabattSchemaBezeich();
  FillStammsatz(beleg.GetDefaultErloesKonto(), statistik.ErloesKontoKey, statistik.ErloesKontoBez);
  FillStammsatz(beleg.GetDefaultFIBUKostenStelle(), statistik.KostenStelleKey, statistik.KostenStelleBez);
}

void FillVorgang(const Y_VkVorgang& vorgang, Y_BelegStatistik& statistik) {
  statistik.VorgangsNummer = vorgang.GetVorgangsNummer();
  statistik.VorgangsBezeichnung = vorgang.GetBezeichnung({});
  statistik.VorgangsAnschrift = vorgang.GetAnschrift();
  int vertreter = 0;
  // Only relations to a representative are counted, because ++vertreter runs after that test. With
  // a customer and then B, C and D as representatives, B becomes Vertreter1 and C Vertreter2,
  // while D raises the count to 3 and is dropped.
  for (const Y_GpToGpRelation& relation : vorgang.GetGpRelationen())
    if (relation.IsGpToVertreterRelation() && ++vertreter <= 2)
      (vertreter == 1 ? statistik.Vertreter1 : statistik.Vertreter2) = relation;
}

// The partner's number for the inquiry or purchase order that the document was made from
Y_LStringW GetExterneBelegNummer(const IBeleg& beleg) {
  // The note is a number that has to be looked up in the process. Without a process or a note, or
  // when the document found is not an IsInTransferBeleg() one, the result is empty.
  if (!beleg.GetVorgang() || !beleg.HasTransferBelegNote()) return {};
  const Y_TransferBeleg* const transfer = beleg.GetVorgang()->GetTransferBelegByBelegNr(beleg.GetTransferBelegNote());
  return transfer && transfer->IsInTransferBeleg() ? transfer->GetExterneBelegNr() : Y_LStringW();
}
}  // namespace

// The abort flag is asked before and after the visit, so a run cancelled on the way returns false
// even if the visit itself succeeded. A null document returns false too, after the old result is
// gone.
bool Y_BelegStatistikObjectErsteller::DoWork(IBeleg* beleg, const Y_String_Set& komponenten) {
  m_statistik.reset();
  m_komponenten = komponenten;
  return beleg &&
         YExportMitSummen(*beleg, GetError(), [&] { return !HasToAbort() && beleg->Visit(*this) && !HasToAbort(); });
}

bool Y_BelegStatistikObjectErsteller::VisitBeleg(IBeleg& beleg) {
  const Y_AtVKBelegArt art = beleg.GetBelegArt();
  // These kinds succeed without a result: m_statistik stays null, and the caller has to allow for
  // that.
  if (art.IstBuergschaft() || art.IstLv() || art.IstLvAbrechnung() || beleg.IsTransferBeleg()) return true;
  // The final invoice has all of theirs.
  if (art.IstTeilRechnung() || art.IstAbZahlung())
    return YFail(GetError(), L"ERF_ERR_BELEG_STATISTIK_OBJ_BELEGART_KEY", {art.GetT()});
  m_statistik = std::make_unique<Y_BelegStatistik>(beleg.GetKid());
  // A failure does not stop the later steps: &= evaluates its right side in any case, and the
  // records are filled before ok is looked at. If the search for the origin fails, for example,
  // the records are still tried, but the result is false.
  bool ok = FillBasisBelegStatistikDaten(&beleg, m_statistik.get());
  ok &= FillHerkunft(beleg, *m_statistik);
  return FillPositionsStatistikDaten(&beleg, m_statistik->Positionen) && ok;
}

// ---- The head

bool Y_BelegStatistikObjectErsteller::FillBasisBelegStatistikDaten(const IBeleg* beleg, Y_BelegStatistik* statistik) {
  // These cases fail without an error text. The test for the process also covers its dereference
  // for FillVorgang below.
  if (!beleg || !statistik || !beleg->GetVorgang() || HasToAbort()) return false;
  statistik->BelegArt = beleg->GetBelegArt();
  statistik->BelegNummer = beleg->GetBelegNummer();
  statistik->Bezeichnung = beleg->GetBezeichnung({});
  statistik->BelegDatum = beleg->GetBelegDatum().GetValue();
  statistik->Waehrung = beleg->GetMandantenWaehrung().GetIsoCode();
  statistik->GpId = beleg->GetGpId().ToKid();
  statistik->GpNummer = beleg->GetGpNummer(false);
  statistik->GpNummerIntern = beleg->GetGpNummerIntern(false);
  statistik->Anschrift = beleg->GetAnschrift();
  statistik->LieferAnschrift = beleg->GetLieferAnschrift();
  statistik->RechnungsAnschrift = beleg->GetRechnungsAnschrift();
  if (const auto referenz = beleg->HasReferenzBeleg() ? beleg->GetShortReferenzBelegRef() : nullptr)
    statistik->ReferenzBelegNummer = referenz->GetBelegNummer();
  FillEinstellungen(*beleg, *statistik);
  FillVorgang(*beleg->GetVorgang(), *statistik);
  return true;
}

// An offer gets just the partner's number, a main order leaves before the search, and the other
// kinds get the first number that the search for original documents finds.
bool Y_BelegStatistikObjectErsteller::FillHerkunft(IBeleg& beleg, Y_BelegStatistik& statistik) {
  const Y_AtVKBelegArt art = beleg.GetBelegArt();
  if (art.IstAngebot() || art.IstAuftrag()) statistik.ExterneBelegNummer = GetExterneBelegNummer(beleg);
  if (art.IstAngebot() || art.IstHauptAuftrag()) return true;
  const int mode = art.IstAuftrag() || art.IstBetriebsAuftrag() ? Y_BelegUrBelegDatenErsteller::AusHauptAuftrag : 0;
  Y_BelegUrBelegDatenErsteller herkunft(mode, GetWorkerThread());
  const bool ermittelt = herkunft.DoWork(&beleg);
  // Taken before the result is tested, so a number found ahead of a failure is kept.
  statistik.UrBelegNummer = herkunft.GetErsteNummer();
  return ermittelt || YFail(GetError(), herkunft.GetError());
}

// ---- The records

bool Y_BelegStatistikObjectErsteller::IsEineKomponenteVerlangt() const {
  // The wanted keys are compared with the values of the export attribute, so a set with unknown
  // keys alone counts as no request, as does an empty one.
  Y_String_Array alle;
  Y_AtSqlExportKomponente().GetEnumValues(alle);
  return std::ranges::any_of(alle, [&](const Y_LStringW& key) { return m_komponenten.Contains(key); });
}

bool Y_BelegStatistikObjectErsteller::FillPositionsStatistikDaten(IBeleg* beleg, Y_PositionsStatistikListe& liste) {
  if (!beleg || HasToAbort()) return false;
  // With MitKomponenten but no known component asked for, there is nothing to record: the list
  // stays as it is and the result is true.
  if (m_mode & MitKomponenten && !IsEineKomponenteVerlangt()) return true;
  Y_PosTab* const posTab = beleg->GetPositionsDaten();
  Y_SumTab* const sumTab = beleg->GetSummenDaten();
  // Unassigned entries give a hint, not an error. They are looked up in the document's own table,
  // before any allocation.
  GetHint().AddTailError(Y_LumoVisitorHelper::GetUnzugeordnete(*posTab, Y_LumoAnsicht::Mandant()));
  if (!IsUmgelegt()) return FillSaetze(posTab, sumTab, liste);

  Y_ZuAbschlagVerrechner umlage(m_mode, Y_LumoAnsicht::Mandant(), posTab, sumTab, m_umlageArt, GetWorkerThread());
  if (!umlage.DoWork()) return YFail(GetError(), umlage.GetError());
  // An amount that could not be allocated is a hint as well, and the records are still made, now
  // from the tables of umlage.
  if (umlage.HasVerrechnungsEintraege())
    GetHint().AddTailErrKey(L"ERF_HINT_VERRECHNUNG_ZUABSCHLAEGE_NVBETRAG", {umlage.GetNichtVerrechnetenBetragText()});
  return FillSaetze(umlage.GetPosTab(), umlage.GetSumTab(), liste);
}

// Entries come first, then totals lines, both into the same list and with the same mode. If the
// entries fail, the totals lines are not tried.
bool Y_BelegStatistikObjectErsteller::FillSaetze(Y_PosTab* posTab, Y_SumTab* sumTab, Y_PositionsStatistikListe& liste) {
  Y_PosTabStatistikObjectErsteller positionen(m_mode, liste, m_umlageArt, GetWorkerThread());
  if (!positionen.DoWork(posTab, m_komponenten)) return YFail(GetError(), positionen.GetError());
  Y_SumTabStatistikObjectErsteller zeilen(m_mode, liste, m_umlageArt, GetWorkerThread());
  return zeilen.DoWork(sumTab, m_komponenten) || YFail(GetError(), zeilen.GetError());
}
