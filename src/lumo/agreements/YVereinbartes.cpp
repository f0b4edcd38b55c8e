#include "lumo/agreements/YVereinbartes.h"

#include <algorithm>

#include "lumo/agreements/YBerechneteZeilen.h"
#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YWarenGruppenRabattEntry.h"

namespace Y_Vereinbartes {
// A discount, a surcharge or a retention that counts. Free delivery is as good as none.
bool IsVereinbart(const ISumTabEntry& zeile) {
  const auto* const vorMwst = dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(&zeile);
  const bool istNull = zeile.IsAbsolut() ? zeile.GetZuschlagBetrag(Y_LumoAnsicht::Mandant()).IsZero()
                                         : zeile.GetZuschlagPrz() == Y_Prozent();
  return zeile.IsAktiv() && !zeile.IsVerrechnet() && (!istNull || zeile.IsVariabel()) &&
         (vorMwst ? vorMwst->HasWirkung() : zeile.IsZuAbschlagNachMwstEntry());
}

bool GiltIn(const IBeleg& beleg, const ISumTabEntry& zeile) {
  return IsVereinbart(zeile) && !(beleg.IsSchlussRechnung() && zeile.IsSicherheitsEinbEntry());
}

// A discount by groups of goods takes nothing off while the customer has his usual one, and the other way round. A
// fixed one that waits for goods is agreed on.
static bool GehoertZurRabattierung(const ISumTabEntry& zeile) {
  const auto* const rabatt = dynamic_cast<const Y_RabattZeile*>(&zeile);
  return !rabatt || rabatt->FitsRabattierung();
}

bool WartetAufWare(const ISumTabEntry& zeile) {
  return YIsFestbetrag(zeile) && GehoertZurRabattierung(zeile) &&
         !zeile.GetZuschlagBetrag(Y_LumoAnsicht::Mandant()).IsZero() && !IsVereinbart(zeile);
}

Zeilen GetZeilen(const Y_SumTab& summen, const std::function<bool(const ISumTabEntry&)>& auswahl) {
  Zeilen zeilen(summen.begin(), summen.end());
  std::erase_if(zeilen, [&](const ISumTabEntry* zeile) {
    return !GehoertZurRabattierung(*zeile) || (auswahl && !auswahl(*zeile));
  });
  return zeilen;
}

Zeilen GetZeilen(const IBeleg& beleg, const std::function<bool(const ISumTabEntry&)>& auswahl) {
  return GetZeilen(*beleg.GetSummenDaten(), auswahl);
}

// Then its value depends on how much a document bills. One that was typed over what its steps give was agreed on.
static bool FolgtStufen(const ISumTabEntry& zeile) {
  const auto* const vorMwst = dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(&zeile);
  if (!vorMwst || !vorMwst->IsVariabel()) return false;
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  const Y_StaffelRabatt& staffel = vorMwst->GetStaffelRabatt();
  const Y_Currency ausgang = zeile.GetAusgangsBetrag(mandant);
  Y_Prozent satz;
  Y_Currency betrag;
  if (zeile.IsAbsolut()) return staffel.LookUp(ausgang, betrag) && betrag == zeile.GetZuschlagBetrag(mandant).Abs();
  return staffel.LookUp(ausgang, satz) && satz == Y_Prozent(std::abs(zeile.GetZuschlagPrz().GetValue()));
}

void BehalteGetippteSaetze(Y_SumTab& summen) {
  for (ISumTabEntry* const zeile : summen)
    if (auto* const vorMwst = dynamic_cast<Y_ZuAbschlagVorMwstEntry*>(zeile);
        vorMwst && vorMwst->IsVariabel() && !FolgtStufen(*vorMwst))
      vorMwst->SetVariabel(false);
}

static bool IsGleichBesteuert(const ISumTabEntry& a, const ISumTabEntry& b) {
  const auto* const eine = dynamic_cast<const Y_GebuchteZeile*>(&a);
  const auto* const andere = dynamic_cast<const Y_GebuchteZeile*>(&b);
  if (!eine || !andere || eine->GetMwstId() == andere->GetMwstId()) return true;
  Y_Prozent satz;  // the company may have replaced the key since
  return a.GetMwstSettings()->GetMwstProzent(satz, eine->GetMwstId()) &&
         b.GetMwstSettings()->GetEigenenMwstKey(eine->GetMwstId(), satz) == andere->GetMwstId();
}

bool IsGleich(const ISumTabEntry& a, const ISumTabEntry& b) {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  if (a.ClassName() != b.ClassName() || a.IsAbsolut() != b.IsAbsolut() || !IsGleichBesteuert(a, b)) return false;
  const Y_WarenGruppenRabattEntry* const rabatt = a.GetWarenGruppenRabattEntry();
  if (rabatt && rabatt->GetBezWarenGruppen() != b.GetWarenGruppenRabattEntry()->GetBezWarenGruppen()) return false;
  if (a.GetKid() == b.GetKid() && FolgtStufen(a) && FolgtStufen(b)) return true;
  return a.IsAbsolut() ? a.GetZuschlagBetrag(mandant) == b.GetZuschlagBetrag(mandant)
                       : a.GetZuschlagPrz() == b.GetZuschlagPrz();
}

bool SindDasselbe(const ISumTabEntry& a, const ISumTabEntry& b) {
  return IsGleich(a, b) &&
         (a.GetKid() == b.GetKid() || !(a.GetSumTab()->pFindKey(b.GetKid()) || b.GetSumTab()->pFindKey(a.GetKid())));
}

void StreicheGemeinsame(Zeilen& dort, Zeilen& hier, const IBeleg& beleg) {
  std::erase_if(dort, [&](const ISumTabEntry* dortige) {
    const auto hiesige = std::ranges::find_if(hier, [&](const auto* eine) { return SindDasselbe(*eine, *dortige); });
    if (hiesige == hier.end())
      return dortige->IsAbsolut() && YIsAnderswoBerechnet(*dortige, *dortige->GetSumTab()->GetOwner(), beleg);
    hier.erase(hiesige);
    return true;
  });
}

// What was called off hands the fixed amounts of its main order on, and that those of its quote. Two orders from one
// quote pay them twice, and so does an order beside the main order.
bool GehenWeiter(const IBeleg& a, const IBeleg& b) {
  return (a.IsHauptAuftrag() || b.IsHauptAuftrag()) &&
         (YGetQuellen(a).Contains(b.GetKid()) || YGetQuellen(b).Contains(a.GetKid()));
}

// A percentage of the one stands for that of the other.
static Zeilen GetFehlende(Zeilen fehlende, const IBeleg& dort, const IBeleg& hier, const IBeleg& beleg) {
  Zeilen eigene = GetZeilen(hier, IsVereinbart);
  const bool gehenWeiter = GehenWeiter(dort, hier);
  std::erase_if(eigene, [&](const ISumTabEntry* zeile) {
    return zeile->IsAbsolut() && !(gehenWeiter && dort.GetSummenDaten()->pFindKey(zeile->GetKid()));
  });
  StreicheGemeinsame(fehlende, eigene, beleg);
  return fehlende;
}
Zeilen GetFehlende(const IBeleg& dort, const IBeleg& hier, const IBeleg& beleg) {
  return GetFehlende(GetZeilen(dort, IsVereinbart), dort, hier, beleg);
}
Zeilen GetFehlendeProzente(const IBeleg& dort, const IBeleg& hier, const IBeleg& beleg) {
  const auto istProzent = [](const ISumTabEntry& zeile) { return !zeile.IsAbsolut() && IsVereinbart(zeile); };
  return GetFehlende(GetZeilen(dort, istProzent), dort, hier, beleg);
}

}  // namespace Y_Vereinbartes
