#include "host/Gebot.h"

#include <algorithm>

#include "lumo/boq/ILvTabEntry.h"
#include "lumo/boq/YGebotsPreise.h"
#include "lumo/boq/YLvPositionsStatusManager.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YLvTabEntryPreis.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPosUebData.h"
#include "lumo/takeover/YLvAnteile.h"
#include "lumo/totals/YJeAnsicht.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/YMenge.h"

constexpr Y_LumoAnsicht s_mandant = Y_LumoAnsicht::Mandant();

// What is only offered below the answer is not in the price of the bid.
static auto CreatePreis(IPositionEntry& antwort, Y_LumoAnsicht ansicht = s_mandant,
                        int level = Y_PosTabEntryPreis::Default()) {
  return Y_PositionsPreis::CreateOhneOptionen(antwort, ansicht, level);
}

static bool IsStueckZahl(const Y_Menge& menge) {
  return menge.GetEinheit() && menge.GetEinheit()->IsStueckKompatibel();
}

// The answer may have less than the entry: two windows that came back, of twelve, or two metres that are asked for
// since the first twelve were offered.
static double GetAnteil(const ILvTabEntry& entry, const IPositionEntry& antwort) {
  const double menge = entry.GetMenge().GetValue(), offen = entry.GetPosState()->GetUebergebbareMenge(menge);
  const double hier = antwort.GetStueck() * YGetMengeJeStueck(antwort, entry);
  if (menge == 0) return hier;
  const bool istRest = offen < menge && hier <= offen;
  return istRest || IsStueckZahl(entry.GetMenge()) ? hier / menge : 1;
}

// Windows, or handles as twelve pieces, of which two quotes can have some. Else an article has the whole quantity.
static bool IsStueckweise(const ILvTabEntry& entry, const IPositionEntry& antwort) {
  return IsStueckZahl(entry.GetMenge()) && antwort.GetMenge().GetValue() == 1 &&
         (entry.GetMenge().GetValue() > 1 || antwort.IsKonstruktionsEntry());
}

// Where quotes have pieces of the entry already, windows say, an article for the rest is so many pieces, too.
static void ZaehleRestNachStuecken(const ILvTabEntry& entry, IPositionEntry& antwort) {
  const Y_LvPositionsStatus& status = *entry.GetPosState();
  const Y_Menge& menge = antwort.GetMenge();
  if (status.IsLeer() || !status.IsStkBasiert() || antwort.GetStueck() != 1 || !IsStueckZahl(menge)) return;
  const double rest = std::min(menge.GetValue(), status.GetUebergebbareMenge(entry.GetMenge().GetValue()));
  if (menge.GetValue() == 1 || rest < 1) return;
  antwort.CreateMengenBearbeiter(true)->SetGesamtMenge(1);
  antwort.SetStueck(Y_LvPositionsStatus::AlsStuecke(rest));
}

// A variant costs what the customer pays more or less than for its window, handles included.
static Y_KonstruktionsEntry* GetFenster(const IPositionEntry& antwort) {
  const auto* const variante = dynamic_cast<const Y_KonstruktionsVarEntry*>(&antwort);
  return variante ? variante->GetRefKonstruktion() : nullptr;
}
static Y_Currency GetPreisDesFensters(const IPositionEntry& antwort) {
  Y_KonstruktionsEntry* const fenster = GetFenster(antwort);
  const auto preis = fenster ? CreatePreis(*fenster) : nullptr;
  return preis ? preis->GetEinzelPreis() * antwort.GetStueck() : Y_Currency();
}

// Its total, with the discounts that the entry and its sections have: a thousand screws for 0.004 each would cost
// nothing at their unit price. Where that leads to the total, it also holds for what is measured at the site later.
static bool SetzePreis(const ILvTabEntry& entry, Y_Currency gebot, IPositionEntry& antwort) {
  const auto preis = CreatePreis(antwort);
  bool changed = false;
  if (!preis) return false;
  const Y_Currency einzelPreis = entry.GetMenge().GetValue() == 0 ? gebot : entry.GetEinzelPreis(s_mandant);
  if (!antwort.HasChildren() && !einzelPreis.IsZero() && !preis->ChangeArtikelPreisTo(einzelPreis, changed))
    return false;
  return preis->ChangeGesamtPreisTo(
      gebot.ToDouble() * GetAnteil(entry, antwort) - GetPreisDesFensters(antwort).ToDouble(), false);
}

// As long as nobody has said how many, the bid is for one. A lump sum counts there already, and is sold as one. The
// unit price of an article is set by the thousand: an amount has cents, and its share for one metre may have fractions
// of them.
static bool SetzePreisOhneMenge(const ILvTabEntry& entry, const Y_GebotsPreis& gebot, IPositionEntry& antwort) {
  if (antwort.GetStueck() == 0) antwort.SetStueck(1);  // a window
  if (antwort.GetMenge().GetValue() == 0 && !gebot.FuerEines) antwort.CreateMengenBearbeiter(true)->SetGesamtMenge(1);
  if (antwort.GetMenge().GetValue() != 0) return SetzePreis(entry, gebot.Betrag, antwort);
  antwort.CreateMengenBearbeiter(true)->SetGesamtMenge(1000);
  const bool gesetzt = SetzePreis(entry, gebot.Betrag, antwort);
  antwort.CreateMengenBearbeiter(true)->SetGesamtMenge(0);
  return gesetzt;
}

// Each window is a piece. An article is one with the whole quantity. Of twelve windows that have become fourteen, the
// quote has twelve already.
static int GetOffeneStuecke(const ILvTabEntry& entry, const IPositionEntry& antwort) {
  const double offen = entry.GetPosState()->GetUebergebbareMenge(entry.GetMenge().GetValue());
  return antwort.GetStueck() > 1 ? std::min(antwort.GetStueck(), Y_LvPositionsStatus::AlsStuecke(offen)) : 1;
}

// Of all that the bid has one price for: a handle with a line of its own has its own key, too.
static void SetzeMwst(IPosTabEntry& entry, const Y_ID& key) {
  if (entry.IsKonstruktionsVarEntry()) return;  // it is taxed like its window
  entry.SetMwst({});                            // what has no line may have the key already, but another one in store
  entry.SetMwst(key);
  for (IPosTabEntry* const teil : Y_AnyEntryVisitor::GetChildren(entry)) SetzeMwst(*teil, key);
}

static void SetzePosArt(const ILvTabEntry& entry, IPositionEntry& antwort) {
  if (!antwort.GetBeleg()->IsAngebot()) return;
  if (entry.IsAlternativ()) antwort.SetPosArt(std::make_unique<Y_PosTabEntryArtOptional>());
  if (entry.IsBedarfOhneGB()) antwort.SetPosArt(std::make_unique<Y_PosTabEntryArtBedarf>());
}

bool Gebot::Uebergib(const std::vector<Antwort>& antworten, Y_BelegListe& geaendert) {
  if (antworten.empty()) return true;
  const auto preise = YGetGebotsPreise(*antworten.front().entry->GetLvTab(), s_mandant);
  Y_PosUebDataListe auftraege;
  for (const auto& [entry, position] : antworten) {
    if (!Y_LvPositionsStatusManager::IsUebergebbarInAngebot(entry, {})) return false;  // before any has moved
    ZaehleRestNachStuecken(*entry, *position);
    SetzeMwst(*position, entry->GetIdMwstKey());
    const Y_GebotsPreis& gebot = preise.at(entry->GetKid());
    if (!(entry->GetMenge().GetValue() == 0 ? SetzePreisOhneMenge(*entry, gebot, *position)
                                            : SetzePreis(*entry, gebot.Betrag, *position)))
      return false;
    SetzePosArt(*entry, *position);

    Y_PosUebData& auftrag = *auftraege.AddTail(Y_PosUebData(entry->GetKid(), {}));
    for (int i = GetOffeneStuecke(*entry, *position); i > 0; --i)
      auftrag.Stuecke.emplace_back(Y_KidFactory::GetNewKid());
    auftrag.ZielEntry = position.get();
    auftrag.StkBasiert = IsStueckweise(*entry, *position);
  }
  const Antwort& erste = antworten.front();
  return erste.position->GetBeleg()->UebernehmePositionenAusBeleg(erste.entry->GetBeleg(), geaendert, auftraege);
}

// What formulas may name, of a piece. A variant says only what it costs more or less than its window.
static bool FillVariablen(IPositionEntry& antwort, Y_LumoAnsicht ansicht, Y_PreisVarList& variablen) {
  const auto preis = CreatePreis(antwort, ansicht, Y_PosTabEntryPreis::KalkLevel());
  if (!preis || !preis->IsBerechenbar() || !preis->FillPreisVariablen(variablen)) return false;
  Y_KonstruktionsEntry* const fenster = GetFenster(antwort);
  Y_PreisVarList seine;  // in the same order
  if (fenster && !FillVariablen(*fenster, ansicht, seine)) return false;
  for (auto variable = variablen.begin(); const Y_PreisVar& des : seine) (variable++)->Wert += des.Wert;
  return true;
}

// The library speaks of a piece. That is one window, but all 62.4 m of a joint.
bool Gebot::Bepreise(ILvTabEntry& entry, IPositionEntry& antwort, const Y_LvPreisKalkSettings& formeln,
                     Y_Error& error) {
  const double menge = entry.GetMenge().GetValue();
  const bool ohneMenge = antwort.GetMenge().GetValue() == 0;  // nobody has said how much yet
  if (ohneMenge) antwort.CreateMengenBearbeiter(true)->SetGesamtMenge(1);
  bool bepreist = true;
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten) {
    Y_PreisVarList variablen;
    bepreist = bepreist && FillVariablen(antwort, ansicht, variablen);
    for (Y_PreisVar& variable : variablen)
      if (menge != 0) variable.Wert = Y_Currency::FromDouble(variable.Wert.ToDouble() * antwort.GetStueck() / menge);
    bepreist = bepreist && entry.GetArtikelPreis().AdaptArtikelPreis(ansicht, formeln, variablen, error);
  }
  if (ohneMenge) antwort.CreateMengenBearbeiter(true)->SetGesamtMenge(0);
  return bepreist;
}
