/*
 * Finds out how many bars the profiles of a document need and keeps the waste of each profile as a
 * percentage. DoWork groups the materials by their optimisation key, takes replaced pieces out and
 * passes each group once to ProcessOptimization. That sends the lengths to a service, has
 * DetermineOptimization check the bars that come back, and files the result in m_optimierungen. A
 * profile that fails goes to m_log and the run continues with the next; only an abort ends it
 * early.
 */
#include "lumo/production/YBelegMaterialOptimierer.h"

#include <numeric>
#include <set>

#include "lumo/services/YLumoServiceCallProcessor.h"
#include "platform/appfw/YMaterial.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YDouble.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YHostCall.h"
#include "platform/core/YPercent.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YModification.h"

namespace {
constexpr Y_LStringW s_optimierer = L"Merovo_SER";
constexpr double s_mmJeMeter = 1000;  // stock bars and quantities are in metres, all else in millimetres
constexpr double s_spiel = 1 + 1e-9;  // lengths have been computed
constexpr int s_keyVersion = 1;       // the key without the text of a material: that makes no other bars
using Profile = std::map<Y_ObjKalkKey, std::unique_ptr<Y_Material>>;

// What is cut from the same bars, whatever each part of it costs
Profile CollectProfile(const Y_MaterialListe& materialien) {
  Profile profile;
  for (const Y_Material* material : materialien) {
    if (!material->IsOptimierbar()) continue;
    // The first material of a key is copied and later ones are merged into that copy, so the
    // caller's list stays unchanged.
    std::unique_ptr<Y_Material>& gesamt = profile[material->GetOptKalkKey(s_keyVersion)];
    if (gesamt) gesamt->Merge(*material);
    else gesamt = material->CreateCopy();
  }
  return profile;
}

// A variant takes the pieces of its window away. Where one of them is missing, that window is not planned with it, and
// there is nothing to take from: the waste is that of all pieces that are cut, not of the difference between the two.
void EntferneErsetzte(Y_MaterialPrfBase& profil) {
  Y_Real_Array<> zuschnitt, uebrig;
  std::multiset<double> ersetzt;
  for (const double laenge : profil.GetBedarfsLaengen())
    if (laenge < 0) ersetzt.insert(-laenge);
    else zuschnitt.AddTail(laenge);
  // Added up before the loop erases what it finds, because one missing piece brings all of them
  // back. With 1200 and -800 there is no 800 to take: 1200 is cut, and a quantity of 0.4 m becomes
  // 1.2 m.
  const double gesamt = std::accumulate(ersetzt.begin(), ersetzt.end(), 0.0);
  for (const double laenge : zuschnitt)
    if (const auto einer = ersetzt.find(laenge); einer != ersetzt.end()) ersetzt.erase(einer);
    else uebrig.AddTail(laenge);
  profil.SetBedarfsLaengen(ersetzt.empty() ? uebrig : zuschnitt);
  if (!ersetzt.empty()) profil.SetMenge(profil.GetMenge() + gesamt / s_mmJeMeter);
}
}  // namespace

bool Y_BelegMaterialOptimierer::DoWork(const Y_MaterialListe& materialien, const Y_OptimierungSettings& settings) {
  if (materialien.IsEmpty()) return true;
  m_optimierungen.Reset();
  m_demandId = m_done = 0;
  m_total = materialien.Anzahl();
  Profile profile = CollectProfile(materialien);
  for (const Y_Material* material : materialien) {
    if (HasToAbort()) return false;
    ReportProgress(material);
    // Taken out at the first material of its key, so later ones find nothing. The groups are thus
    // planned in the order of the list, not of the keys.
    const auto profil = profile.extract(material->GetOptKalkKey(s_keyVersion));
    if (!profil) continue;  // none, or planned already
    // The log entry below must hold the errors of this profile alone.
    GetError().ClearErrors();
    // A cast to a reference: a group of another class would throw std::bad_cast.
    auto& gesamt = dynamic_cast<Y_MaterialPrfBase&>(*profil.mapped());  // nothing else is cut
    // Must come before the request, which would otherwise send negative lengths as demands.
    EntferneErsetzte(gesamt);
    if (ProcessOptimization(&gesamt, settings)) continue;
    GetError().AddHeadError(Y_YappfwModulHelper::GetMaterialIdentification(*material));
    m_log.AddError(GetError());
  }
  return m_log.IsEmpty();
}

void Y_BelegMaterialOptimierer::ReportProgress(const Y_Material* material) {
  if (!GetWorkerThread() || !material) return;
  const Y_LStringW text = YTextOf(L"LUMO_OPTIMIERE_MAT", {material->GetSortString(s_keyVersion)});
  // Counts materials, not groups, and starts with 0, so the last of 5 materials reports 4.
  YReportProgressAndStatus(GetWorkerThread(), text, m_done++, m_total, false);
}

bool Y_BelegMaterialOptimierer::ProcessOptimization(const Y_MaterialPrfBase* profil,
                                                    const Y_OptimierungSettings& settings) {
  if (!profil) return false;
  // When a variant has replaced every piece, there is nothing to ask: success without an entry,
  // even if no stock lengths are known.
  if (profil->GetBedarfsLaengen().IsEmpty()) return true;
  if (profil->GetBestellLaengen().IsEmpty()) return YFail(GetError(), L"STD_ERROR", {L"no orderlengths defined"});
  Y_ExchangeItemClass anfrage(L"IParams");
  FillAnfrage(anfrage, *profil, settings);

  Y_LumoServiceCallProcessor service(GetWorkSpace());
  if (!service.ProcessOstraRemoteServiceCall(s_optimierer, L"Optimize_XMLOstra", anfrage, nullptr))
    return YFail(GetError(), service.GetError());
  const auto antwort = service.ExtractAnswer();
  if (!Y_YappfwModulHelper::CheckXKeyPresence({L"Bars"}, antwort.get(), GetError())) return false;
  const Y_ExchangeItemSequence* stangen = antwort->GetItemSequence(L"Bars");
  if (!stangen || stangen->GetCount() == 0) return YFail(GetError(), L"no optimization result");
  Y_OptKalkSettingsEntry eintrag;
  const bool ok = YReadItem(stangen, GetError(), [&] { return DetermineOptimization(profil, stangen, eintrag); });
  if (!ok) eintrag = {};  // answered, but no use: as planned, without a waste of its own
  // Filed after a refused answer too, then as an empty entry. The returns further up leave the key
  // without one.
  m_optimierungen.SetAdjustment(profil->GetOptKalkKey(s_keyVersion), eintrag);
  return ok;
}

void Y_BelegMaterialOptimierer::FillAnfrage(Y_ExchangeItemClass& anfrage, const Y_MaterialPrfBase& profil,
                                            const Y_OptimierungSettings& settings) {
  anfrage.AddItem(L"modulname", s_optimierer);
  anfrage.AddItem(L"Version", 2);
  anfrage.AddItem(L"FirstCut", settings.ErsterSchnitt);
  anfrage.AddItem(L"LastCut", settings.LetzterSchnitt);
  anfrage.AddItem(L"CutWidth", settings.SchnittBreite);
  anfrage.AddItem(L"DoubleCut", Y_LStringW(L"N"));
  // Level A sets this flag and offers only the first stock length, level B sets it and offers all
  // of them. Any other level offers all without the flag.
  anfrage.AddItem(L"SingleOrderLength", settings.Stufe.IstA() || settings.Stufe.IstB());
  auto& lager = anfrage.AddNew<Y_ExchangeItemSequence>(L"OrderLengths");
  for (const double laenge : profil.GetBestellLaengen()) {
    lager.AddItem(L"Length", laenge * s_mmJeMeter);
    if (settings.Stufe.IstA()) break;
  }
  auto& bedarfe = anfrage.AddNew<Y_ExchangeItemSequence>(L"Demands");
  for (const double laenge : profil.GetBedarfsLaengen()) {
    auto& bedarf = bedarfe.AddNew<Y_ExchangeItemClass>(L"Demand");
    // Only DoWork resets the counter, so the ids run -1, -2 and on across all profiles of a run
    // and none comes twice. Equal lengths are demands of their own, each with a count of 1.
    bedarf.AddItem(L"Id", --m_demandId);
    bedarf.AddItem(L"Length", laenge);
    bedarf.AddItem(L"Count", 1);
  }
}

bool Y_BelegMaterialOptimierer::DetermineOptimization(const Y_MaterialPrfBase* profil,
                                                      const Y_ExchangeItemSequence* stangen,
                                                      Y_OptKalkSettingsEntry& eintrag) {
  if (!profil || !stangen) return false;
  const Y_Real_Array<>&lager = profil->GetBestellLaengen(), &zuschnitt = profil->GetBedarfsLaengen();
  // The longest bar on sale in millimetres, with a little play: 6.5 m gives just over 6500.
  // Without stock lengths it is 0, and no bar passes.
  const double laengste = lager.IsEmpty() ? 0 : std::ranges::max(lager) * s_mmJeMeter * s_spiel;
  double verbraucht = 0;
  std::optional<double> unmoeglich;  // a bar that nobody sells
  for (const auto& element : *stangen) {
    const Y_ExchangeItemClass* stange = element->GetExchangeItemClass();
    if (!stange) continue;
    // Whatever is left over of it, a bar that does not say so is incomplete.
    if (!Y_YappfwModulHelper::CheckXKeyPresence({L"Length", L"Remnant"}, stange, GetError())) return false;
    const Y_ExchangeValue* wert = stange->GetItemValue(L"Length");
    const double laenge = wert ? wert->GetDoubleValue() : 0;
    // Written as a negation so that NaN is caught as well. The loop goes on, so the last such bar
    // is the one reported.
    if (!(laenge > 0 && laenge <= laengste)) unmoeglich = laenge;
    verbraucht += laenge;
  }
  if (AreDoublesEqual(0, verbraucht)) return YFail(GetError(), L"STD_ERROR", {L"resulting length is 0.0"});
  if (unmoeglich) return YFail(GetError(), L"LUMO_ERR_STANGE_UNMOEGLICH", {MakeString(*unmoeglich, 0)});
  // Compares sums only, without the saw cuts: two pieces of 3000 cannot come from 5000. The play
  // lets 6000 pass for 6000 when rounding has left the sum a trifle short.
  if (const double noetig = std::accumulate(zuschnitt.begin(), zuschnitt.end(), 0.0); verbraucht * s_spiel < noetig)
    return YFail(GetError(), L"LUMO_ERR_STANGEN_ZU_KURZ", {MakeString(verbraucht, 0), MakeString(noetig, 0)});
  // Measured against the quantity, not the sum of the pieces, which is why EntferneErsetzte
  // corrects the quantity too. Bars of 13000 for 10 m leave 3000 over 10000, a waste of 30
  // percent.
  const double benoetigt = profil->GetMenge() * s_mmJeMeter;
  eintrag.SetAnpassung(Y_Percent::CalcPercent(verbraucht - benoetigt, benoetigt).GetValue());
  return true;
}
