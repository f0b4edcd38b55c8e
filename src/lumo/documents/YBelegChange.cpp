// Changes of a setting of the whole document. Each stores the setting, lets a worker bring the lines in line with it,
// and renews the sums. One that fails leaves the document half changed: its backup undoes that.
#include "lumo/checkers/YBelegPruefer.h"
#include "lumo/documents/YBeleg.h"
#include "lumo/documents/YBelegArten.h"
#include "lumo/documents/YVerrechnungsSettings.h"
#include "lumo/evaluation/YBelegAuswertungsWechsler.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/managers/YBelegTerminManager.h"
#include "lumo/managers/YGpDatenAktualisierer.h"
#include "lumo/managers/YSumZubehoerManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/services/YLumoServiceCallProcessor.h"
#include "lumo/settlement/YBelegKdRabBerechnungWechsler.h"
#include "lumo/settlement/YBelegMwstWechsler.h"
#include "lumo/settlement/YBelegPreisVerrechner.h"
#include "lumo/settlement/YPosTabPreisRabattierer.h"
#include "lumo/totals/YBelegAuswertungsAktualisierer.h"
#include "lumo/totals/YBelegGpPreisAktualisierer.h"
#include "lumo/totals/YBelegKalkulierer.h"
#include "lumo/totals/YBelegMwstAktualisierer.h"
#include "lumo/totals/YBelegPositionsTextAktualisierer.h"
#include "lumo/totals/YBelegRabatteAktualisierer.h"
#include "lumo/totals/YBelegRunder.h"
#include "lumo/totals/YJeAnsicht.h"
#include "lumo/totals/YRundungsAusgleich.h"
#include "lumo/totalstable/ISumTabEntry.h"
#include "lumo/totalstable/YMwstSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YSumTabEntryListe.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YMakeString.h"
#include "platform/trade/YServiceRecords.h"
#include "platform/trade/YStammdaten.h"

namespace {
using enum Y_BelegFeature;

// One that failed or was stopped may have changed some of the lines: the sums must show what the document now holds.
bool Conclude(IBeleg& beleg, bool done, auto& worker) {
  if (done) return true;
  YReportError(worker.GetError());
  beleg.GetPositionsDaten()->AktualisiereAlles();
  beleg.AktualisiereSummenUndZahlung();
  return false;
}

// While the cost centres cannot be read, installation keeps the rates of the former scheme: it has to be calculated
// again.
bool Kalkuliere(IBeleg& beleg, IWorkerThread* thread, const auto&... schema) {
  if (beleg.GetPositionsDaten()->IsEmpty()) return true;
  const Y_AnswerScope answers;
  Y_BelegKalkulierer worker(beleg.GetPositionsDaten(), thread);
  const bool done = worker.DoWork(schema...) && answers.AreComplete(worker.GetError());
  return Conclude(beleg, done, worker) && beleg.AktualisiereSummenUndZahlung();
}

// The first of the lines of a kind, and those that follow it without a gap.
std::vector<Y_ListPos> FindFolge(const Y_SumTab& summen, bool (ISumTabEntry::*isArt)() const) {
  std::vector<Y_ListPos> folge;
  for (Y_ListPos pos; const ISumTabEntry* zeile = summen.pNext(pos);) {
    if ((zeile->*isArt)()) folge.push_back(pos);
    else if (!folge.empty()) break;
  }
  return folge;
}

// An order with pieces of this quote, or an invoice with some of this order. Those of a down payment are billed later,
// at their prices then. A contract gives its discounts each time.
const Y_Ref1To1Beleg* FindVerkauf(const IBeleg& beleg) {
  if (beleg.IsVertrag() || !beleg.GetVorgang()) return nullptr;
  return beleg.GetVorgang()->GetStatusIterator().Find([&](Y_Ref1To1Beleg& ref) {
    const Y_AtVKBelegArt art = ref.GetBelegArt();
    if (!Y_BelegArtInfo::Get(art).features.Has(BelegSummen) || art.IsValidTransferBeleg() ||  // that sells nothing
        !ref.IsBelegMyVorgaengerBeleg(&beleg))
      return false;
    const IBeleg* const verkauf = ref.GetObj(beleg.GetVorgang());  // null: it cannot be read, and may have some
    return !verkauf || (!verkauf->IsAbschlagsZahlung() && verkauf->GetPosStkZahl() > 0);
  });
}

// Once a part is sold, a fixed amount stays a line: that part has given all of it, or would keep its share of it. With
// one that has to stay, all do: the document that gave it has the others as lines, too, and a position takes part in
// all of them or in none.
std::vector<Y_ListPos> FindVerrechenbare(const IBeleg& beleg, Y_Error& bleibende = NoError()) {
  const Y_SumTab& summen = *beleg.GetSummenDaten();
  std::vector<Y_ListPos> verrechenbare;
  for (const Y_ListPos pos : FindFolge(summen, &ISumTabEntry::IsKundenRabattEntry)) {
    const ISumTabEntry& rabatt = *summen.pCurr(pos);
    if (rabatt.IsInAktiv() || rabatt.IsVerrechnet()) continue;
    if (const auto* const verkauf = rabatt.IsAbsolut() ? FindVerkauf(beleg) : nullptr) {
      bleibende.AddTailErrKey(L"ERF_ERR_KUNDENRABATT_BLEIBT_ZEILE",
                              {Y_LumoHelper::GetSumTabEntryIdentification(&rabatt), verkauf->GetBelegNummer()});
      return {};
    }
    verrechenbare.push_back(pos);
  }
  return verrechenbare;
}

// Back as a line, a fixed discount is whole again. What was sold meanwhile has its part in the prices.
void ReportVerkaufteRabatte(const IBeleg& beleg, const std::vector<Y_ListPos>& zeilen) {
  Y_Error hinweis;
  for (const Y_ListPos pos : zeilen) {
    const ISumTabEntry& rabatt = *beleg.GetSummenDaten()->pCurr(pos);
    if (const auto* const verkauf = rabatt.IsVerrechnet() && rabatt.IsAbsolut() ? FindVerkauf(beleg) : nullptr)
      hinweis.AddTailErrKey(L"ERF_HINT_KUNDENRABATT_WIEDER_GANZ",
                            {Y_LumoHelper::GetSumTabEntryIdentification(&rabatt), verkauf->GetBelegNummer()});
  }
  YGetActiveErrorHandler().HandleHints(hinweis);
}
}  // namespace

// ---- Dates, partner and texts

bool Y_Beleg::ChangeBelegDatumTo(const Y_Date& datum) {
  Y_BelegTerminListe* const termine = FindTermine(*this);
  if (!termine || !Y_BelegTerminManager::AdaptBelegTermineByChangeOfBelegDatum(this, *termine, datum)) return false;
  m_belegDatum = datum;
  return true;
}

bool Y_Beleg::ChangeErfassungsDatumTo(const Y_Date& datum) {
  Y_BelegTerminListe* const termine = FindTermine(*this);
  if (!termine || !Y_BelegTerminManager::AdaptBelegTermineByChangeOfErfassungsDatum(this, *termine, datum))
    return false;
  m_erfassungsDatum = datum;
  return true;
}

bool Y_Beleg::ChangeGpAssignmentTo(const Y_LStringW& zuordnung, const Y_String_Array& komponenten,
                                   IWorkerThread* thread) {
  if (!m_vorgang || !SupportsGpChange())
    return YReportError(L"ERF_ERR_FEATURE_NOT_SUPPORTED_BY_BELEGART", {GetBelegArt().GetT()});
  const Y_String_Array teile = StringToTokenList(zuordnung, L'|');  // the partner's id, and his part in the process
  Y_ID gp;
  if (teile.Anzahl() < 2 || !gp.FromString(teile[0]) || !gp.IsValid() || teile[1].IsEmpty())
    return YReportError(L"ERF_ERR_GP_ZUORDNUNG_INVALID", {YExcerpt(zuordnung)});
  m_gp.SetKid(gp);
  m_gpChanged = true;

  const Y_AtGpToGpRelationType rolle(teile[1]);
  const auto& relationen =
      rolle.IsRechnungsEmpfaenger() ? m_vorgang->GetRechnungsEmpfaenger() : m_vorgang->GetGpRelationen();
  if (teile[1] == Y_VorgangManager::GetKennungVorgangsGp()) {
    m_anschrift = m_vorgang->GetAnschrift();
    m_itKontakte = m_vorgang->GetItKontakte();
  } else if (const Y_GpToGpRelation* relation = relationen.FindRelation(gp, rolle)) {
    m_anschrift = relation->GetGpAnschrift();
    m_itKontakte = relation->GetGpItKontaktListe();
  }
  Y_GpDatenAktualisierer worker(thread);
  if (!worker.DoWork(this, gp, komponenten, false)) return YReportError(worker.GetError());
  worker.ReportAndereRegion(GetBelegNummer(), GetMwstSettings(), GetGpRegschema());
  return true;
}

bool Y_Beleg::AktualisiereGpDaten(const Y_String_Array& komponenten, IWorkerThread* thread) {
  Y_GpDatenAktualisierer worker(thread);
  return worker.DoWork(this, GetGpId().ToKid(), komponenten, false) || YReportError(worker.GetError());
}

bool Y_Beleg::ChangePosTextSchemaTo(const IPosTextSchema* schema, IWorkerThread* thread) {
  if (!schema) return false;
  m_posTextSchemaId = schema->GetKid();
  Y_BelegPositionsTextAktualisierer worker(GetPositionsDaten(), thread);
  return worker.DoWork() || YReportError(worker.GetError());
}

bool Y_Beleg::ChangeBelegTextSchemaTo(const IBelegTextSchema* schema, IWorkerThread*) {
  if (schema) m_belegTextSchemaId = schema->GetKid();
  return schema;
}

// ---- VAT

bool Y_Beleg::ChangeMwstKeyTo(const Y_ID& mwstKey, IWorkerThread* thread) {
  Y_BelegMwstWechsler worker(thread);
  return Require(MwstKeyChange) && Conclude(*this, worker.DoWork(this, mwstKey), worker) &&
         AktualisiereSummenUndZahlung();
}

bool Y_Beleg::ChangeMwstBerechnungTo(const Y_AtMWSTBerechnungsArt& art, IWorkerThread*) {
  const Y_MwstSettings vorher = m_mwst;
  return Require(MwstBerechnungChange) &&
         Y_VorgangManager::GetResultingMwstSettings(art, m_mwst, GetGpRegschema(), GetMandantenRegschema()) &&
         FolgeMwstSettings(vorher);
}

bool Y_Beleg::ChangeMwstSettingsTo(const Y_MwstSettings& settings, IWorkerThread*) {
  const Y_MwstSettings vorher = m_mwst;
  m_mwst = settings;
  return FolgeMwstSettings(vorher);
}

// Without a thread: nobody may stop it with the settings changed and the lines not.
bool Y_Beleg::FolgeMwstSettings(const Y_MwstSettings& vorher) {
  Y_MwstSummenEntry::LabelBySettings(*GetSummenDaten(), vorher);
  return AktualisiereMwst(Y_BelegManager::GetUngewaehltenMwstKey2(vorher)) && AktualisiereSummenUndZahlung();
}

bool Y_Beleg::AktualisiereMwst(const Y_ID& keinZweiter) {
  Y_BelegMwstAktualisierer worker;
  worker.SetKeinZweiter(keinZweiter);
  return Conclude(*this, worker.DoWork(this), worker);
}

// ---- Prices

bool Y_Beleg::ChangeBelegRundungTo(const Y_RundungsSettings& settings, IWorkerThread* thread) {
  Y_BelegRunder worker(GetPositionsDaten(), thread);
  return Require(PosRundung) && Conclude(*this, worker.DoWork(settings), worker) && AktualisiereSummenUndZahlung();
}

bool Y_Beleg::ChangeBelegAuswertungTo(const Y_AuswertungsWechselSettings& settings, IWorkerThread* thread) {
  if (!Require(AuswertungsChange)) return false;
  if (GetPositionsDaten()->IsEmpty()) return true;
  Y_BelegAuswertungsWechsler worker(Y_LumoHelper::GetDefaultWorkSpace(), thread);
  return Conclude(*this, worker.WechsleAuswertung(GetPositionsDaten(), settings), worker) &&
         AktualisiereSummenUndZahlung();
}

bool Y_Beleg::AktualisiereAuswertung(IWorkerThread* thread) {
  if (!Require(EkUpdate)) return false;
  // In an older document the sum of some accessories may be gone: they would stay without a price.
  if (Y_SumZubehoerManager summen(GetPositionsDaten()); !summen.RestoreSumZubehoerReferenzen())
    YReportError(summen.GetError());
  Y_BelegAuswertungsAktualisierer worker(Y_BelegAuswertungsAktualisierer::RenewMode(), thread);
  return Conclude(*this, worker.Aktualisiere(GetPositionsDaten()), worker) && AktualisiereSummenUndZahlung();
}

bool Y_Beleg::AktualisiereGpPreise(double umrechnungsFaktor, IWorkerThread* thread) {
  if (!Require(GpPreisUpdate)) return false;
  const Y_Waehrung bisherige = m_gpWaehrung;
  if (!m_gpWaehrung.SetByCodetUmrechnungsFaktor(umrechnungsFaktor))
    return YReportError(L"ERF_ERR_UMRECHNUNGSFAKTOR_INVALID");
  // An amount that was typed in his currency, or made up for cents there, has no exact one in the company's.
  if (m_gpWaehrung.IsEqualTo(bisherige)) return AktualisiereSummenUndZahlung();
  Y_BelegGpPreisAktualisierer worker(thread);
  const bool done = worker.DoWork(this);
  if (!done) Y_BelegGpPreisAktualisierer(nullptr).DoWork(this);  // stopped on the way, it would mix two rates
  return Conclude(*this, done, worker) && AktualisiereSummenUndZahlung() && YGleicheRundungAus(*this);
}

bool Y_Beleg::ChangeKalkulationsSchemaTo(const Y_KalkSchema& schema, const Y_ObjektKalkulationSettings& objekt,
                                         IWorkerThread* thread) {
  if (!Require(NeuKalkulation) || !m_objektKalkulation.DoesVersionMatch(objekt)) return false;
  m_kalkSchema = schema;
  m_objektKalkulation = objekt;
  return Kalkuliere(*this, thread, m_kalkSchema, m_objektKalkulation);
}

bool Y_Beleg::ChangeKalkulationsSchemaTo(const Y_KalkSchema& schema, IWorkerThread* thread) {
  return Require(NeuKalkulation) && Calculate(schema, thread);
}

bool Y_Beleg::Calculate(const Y_KalkSchema& schema, IWorkerThread* thread) {
  m_kalkSchema = schema;
  return Kalkuliere(*this, thread, m_kalkSchema);
}

// What is settled counts from the totals, which a host may renew after its last change only.
// Also in a bulk change, whose lines wait for its end: who shares an amount out counts from what they cost by now.
static void AktualisiereAuchZeilen(Y_Beleg& beleg) {
  Y_PosTab& zeilen = *beleg.GetPositionsDaten();
  if (zeilen.IsStaticModeSet(Y_PosTab::OhneBelegUpdate)) zeilen.AktualisiereAlles();
  beleg.AktualisiereAlles();
}

bool Y_Beleg::ChangePositionsSummeTo(const Y_Currency& ziel, Y_LumoAnsicht ansicht, IWorkerThread* thread) {
  if (!Require(PosSummenChange)) return false;
  AktualisiereAuchZeilen(*this);
  Y_VerrechnungsSettings settings;
  settings.SetAbsolutMode();
  Y_BelegPreisVerrechner worker(ansicht, settings, thread);
  return Conclude(*this, worker.VerrechneBetrag(this, ziel - GetBelegPositionsSumme(ansicht)), worker) &&
         AktualisiereSummenUndZahlung();
}

// ---- Discounts

bool Y_Beleg::ChangeInternenRabattTo(const Y_Prozent& prozent, IWorkerThread*) {
  Y_PosTabPreisRabattierer worker;
  if (!Require(RabInternChange) ||
      !Conclude(*this, worker.ChangeRabattProzentInternTo(GetPositionsDaten(), prozent), worker))
    return false;
  // Settled customer discounts are part of this percentage: without it they are lines again.
  if (prozent.GetValue() == 0 && !ChangeVerrechneteKundenRabattDarstellungTo(false)) return false;
  // The other workers renew the subtotals themselves.
  return GetPositionsDaten()->AktualisiereBelegSummen() && AktualisiereSummenUndZahlung();
}

bool Y_Beleg::ChangeRabattSchemaTo(const Y_Rabattschema& schema, const Y_LumoRabattierungsSettings& settings,
                                   IWorkerThread* thread) {
  if (!Require(NeuRabattierung)) return false;
  m_rabatt.SetRabattSchema(schema);
  if (GetPositionsDaten()->IsEmpty()) return true;
  Y_BelegRabatteAktualisierer worker(m_rabatt.GetRabattSchema(), thread);
  return Conclude(*this, worker.DoWork(this, settings), worker) && AktualisiereSummenUndZahlung();
}

bool Y_Beleg::ChangeKdRabBerechnungsArtTo(const Y_AtKdRabBerechnungsArt& art, IWorkerThread* thread) {
  if (!Require(KdRabBerechnungChange)) return false;
  m_rabatt.SetKdRabBerechnungsArt(art);
  Y_BelegKdRabBerechnungWechsler worker(thread);
  const bool done = worker.DoWork(this, art);
  if (!done) Y_BelegKdRabBerechnungWechsler().DoWork(this, art);  // stopped on the way, it would give neither discount
  return Conclude(*this, done, worker) && AktualisiereSummenUndZahlung();
}

bool Y_Beleg::VerrechneKundenRabatt(const Y_VerrechnungsSettings& settings, IWorkerThread* thread) {
  if (!Require(KundenRabattVerrechnung)) return false;
  AktualisiereAuchZeilen(*this);  // the discounts count from the totals, too
  if (!settings.UsePercentageMode() && !settings.UseAbsolutMode())
    return YReportError(L"ERF_ERR_VERRECHNUNGSART_MISSING");
  Y_SumTabEntryListe rabatte;
  Y_Error bleibende;
  for (const Y_ListPos pos : FindVerrechenbare(*this, bleibende)) rabatte.AddTail(GetSummenDaten()->pCurr(pos));
  if (!bleibende.IsEmpty()) return YReportError(bleibende);
  if (rabatte.IsEmpty()) return YReportError(L"ERF_ERR_VERRECHENBARE_KUNDENRABATTE_MISSING");
  Y_BelegPreisVerrechner worker(Y_LumoAnsicht::Mandant(), settings, thread);
  return Conclude(*this, worker.VerrechneKundenRabatt(this, rabatte), worker) &&
         ChangeVerrechneteKundenRabattDarstellungTo(true) && AktualisiereSummenUndZahlung();
}

bool Y_Beleg::ChangeVerrechneteKundenRabattDarstellungTo(bool verrechnet) {
  Y_SumTab& summen = *GetSummenDaten();
  bool alle = true;
  const std::vector<Y_ListPos> zeilen =
      verrechnet ? FindVerrechenbare(*this) : FindFolge(summen, &ISumTabEntry::IsKundenRabattEntry);
  if (!verrechnet) ReportVerkaufteRabatte(*this, zeilen);
  for (const Y_ListPos pos : zeilen)
    alle &= summen.pCurr(pos)->SetVerrechnet(verrechnet) && summen.UpdateEntry(pos, summen.pCurr(pos));
  return alle;
}

bool Y_Beleg::GetVerrechenbareKundenRabatte(Y_SumTabEntryListe& zeilen) const {
  for (const Y_ListPos pos : FindVerrechenbare(*this)) zeilen.AddTail(GetSummenDaten()->pCurr(pos));
  return true;
}

bool Y_Beleg::ContainsVerrechneteKundeRabatte() const {
  return !m_art.Has(Y_BelegEigenart::OhneVerrechneteRabatte) && GetSummenDaten()->ContainsVerrechneteKundenRabatte();
}

Y_Currency Y_Beleg::GetBelegKundenRabattSumme(Y_LumoAnsicht ansicht) const {
  Y_Currency summe;
  if (m_art.Has(Y_BelegEigenart::OhneSummen)) return summe;
  const Y_SumTab& summen = *GetSummenDaten();
  const bool jeGruppe = m_rabatt.IsWarenGruppenRabatt();
  for (const Y_ListPos pos :
       FindFolge(summen, jeGruppe ? &ISumTabEntry::IsWarenGruppenRabattEntry : &ISumTabEntry::IsKundenRabattEntry))
    if (summen.pCurr(pos)->IsAktiv() && !summen.pCurr(pos)->IsVerrechnet())
      summe += summen.pCurr(pos)->GetZuschlagBetrag(ansicht);
  return summe;
}

// ---- Payments and the check

bool Y_Beleg::AktualisiereAbschlagZahlungsEingaenge(bool mitDruckTexten, IWorkerThread*) {
  Y_ZahlungsEingangsListe eingaenge;
  if (!Require(ZahlEingangUpdate) || !m_vorgang ||
      !Y_LumoServiceCallProcessor::GetZahlungsEingaengeZumVorgang(GetWorkSpaceIntern(), m_vorgang->GetKid(), eingaenge))
    return false;
  const bool alle = Y_BelegManager::VerrechneZahlungsEingaenge(GetSummenDaten(), eingaenge, mitDruckTexten);
  return AktualisiereSummenUndZahlung() && alle;  // those before one that failed are booked
}

bool Y_Beleg::PruefeBeleg(Y_ErrorLog& log, IWorkerThread* thread) {
  Y_BelegPruefer worker(thread);
  return Require(BelegCheck) && (worker.DoWork(this, log) || YReportError(worker.GetError()));
}
