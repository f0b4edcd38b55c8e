#include "lumo/documents/YVereinbarungenAnderer.h"

#include <algorithm>
#include <functional>

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YKettenRechnung.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/documents/YVergebeneFestbetraege.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/settlement/YKundenRabattAngleich.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totals/YSumTabGpPreisAktualisierer.h"
#include "lumo/totalstable/YBruttoSummenEntry.h"
#include "lumo/totalstable/YMwstSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YWarenGruppenRabattEntry.h"
#include "lumo/totalstable/YZahlung.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YMakeString.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YAnschrift.h"
#include "platform/trade/YWaehrung.h"

namespace {
// A discount, a surcharge or a retention that counts. Free delivery is as good as none.
bool IsVereinbart(const ISumTabEntry& zeile) {
  const auto* const vorMwst = dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(&zeile);
  const bool istNull = zeile.IsAbsolut() ? zeile.GetZuschlagBetrag(Y_LumoAnsicht::Mandant()).IsZero()
                                         : zeile.GetZuschlagPrz() == Y_Prozent();
  return zeile.IsAktiv() && !zeile.IsVerrechnet() && (!istNull || zeile.IsVariabel()) &&
         (vorMwst ? vorMwst->HasWirkung() : zeile.IsZuAbschlagNachMwstEntry());
}

using Zeilen = std::vector<const ISumTabEntry*>;

// A discount by groups of goods takes nothing off while the customer has his usual one, and the other way round. A
// fixed one that waits for goods is agreed on.
bool GehoertZurRabattierung(const ISumTabEntry& zeile) {
  const auto* const rabatt = dynamic_cast<const Y_RabattZeile*>(&zeile);
  return !rabatt || rabatt->FitsRabattierung();
}

Zeilen GetZeilen(const IBeleg& beleg, const std::function<bool(const ISumTabEntry&)>& auswahl = nullptr) {
  Zeilen zeilen(beleg.GetSummenDaten()->begin(), beleg.GetSummenDaten()->end());
  std::erase_if(zeilen, [&](const ISumTabEntry* zeile) {
    return !GehoertZurRabattierung(*zeile) || (auswahl && !auswahl(*zeile));
  });
  return zeilen;
}

// Then its value depends on how much a document bills. One that was typed over what its steps give was agreed on.
bool FolgtStufen(const ISumTabEntry& zeile) {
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

bool IsGleichBesteuert(const ISumTabEntry& a, const ISumTabEntry& b) {
  const auto *const eine = dynamic_cast<const Y_GebuchteZeile*>(&a), *const andere =
                                                                         dynamic_cast<const Y_GebuchteZeile*>(&b);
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

// A line that came along is compared with itself, and another one with any that says the same.
bool SindDasselbe(const ISumTabEntry& a, const ISumTabEntry& b) {
  return IsGleich(a, b) &&
         (a.GetKid() == b.GetKid() || !(a.GetSumTab()->pFindKey(b.GetKid()) || b.GetSumTab()->pFindKey(a.GetKid())));
}

// What the two have in common goes from both, and what they differ by is left: nothing that another document than this
// one has charged.
void StreicheGemeinsame(Zeilen& dort, Zeilen& hier, const IBeleg& beleg) {
  std::erase_if(dort, [&](const ISumTabEntry* dortige) {
    const auto hiesige = std::ranges::find_if(hier, [&](const auto* eine) { return SindDasselbe(*eine, *dortige); });
    if (hiesige == hier.end())
      return dortige->IsAbsolut() && YIsAnderswoBerechnet(*dortige, *dortige->GetSumTab()->GetOwner(), beleg);
    hier.erase(hiesige);
    return true;
  });
}

// What the one has agreed on and the other has not. A percentage of the one stands for that of the other. A fixed
// amount does not, but for one of a main order: two orders from one quote pay twice.
Zeilen GetFehlende(const IBeleg& dort, const IBeleg& hier, const IBeleg& beleg) {
  Zeilen fehlende = GetZeilen(dort, IsVereinbart), eigene = GetZeilen(hier, IsVereinbart);
  std::erase_if(eigene, [&](const ISumTabEntry* zeile) {
    return zeile->IsAbsolut() && !(hier.IsHauptAuftrag() && dort.GetSummenDaten()->pFindKey(zeile->GetKid()));
  });
  StreicheGemeinsame(fehlende, eigene, beleg);
  return fehlende;
}

// Who takes some windows of one quote and some of another chooses between them: what made the sum of the other one
// round was for all of it, and nobody orders the rest.
bool IsNurZumTeilBestellt(const IBeleg& quelle) {
  return quelle.IsAngebot() && std::ranges::any_of(*quelle.GetPositionsDaten(), [](const IPositionEntry* position) {
           return position->SupportsKomplettUebernahme() && position->SupportsPosUebernahme() &&
                  position->IsUebergebbar() && Y_PosUebAuftraege::IsGewaehlt(*position, {});
         });
}

// Beside a customer discount in its prices, an order may have a further one, which its goods get only by themselves.
bool HatWeiterenRabatt(const IBeleg& auftrag, const IBeleg& anderer) {
  return YHatKundenRabattImPreis(auftrag) &&
         std::ranges::any_of(*auftrag.GetSummenDaten(), [&](const ISumTabEntry* zeile) {
           return zeile->IsKundenRabattEntry() && IsVereinbart(*zeile) &&
                  !anderer.GetSummenDaten()->pFindKey(zeile->GetKid());
         });
}

// Totals that come from such an order may have the discount of a third one. Goods that were sold without it get it,
// too.
bool BekommtFremdenRabatt(const Y_SumTab& summen, const IBeleg& auftrag) {
  const Zeilen eigene = GetZeilen(auftrag, IsVereinbart);
  return !YHatKundenRabattImPreis(auftrag) && std::ranges::any_of(summen, [&](const ISumTabEntry* zeile) {
    return zeile->IsKundenRabattEntry() && !zeile->IsAbsolut() && IsVereinbart(*zeile) &&
           std::ranges::none_of(eigene, [&](const ISumTabEntry* eigene) { return SindDasselbe(*eigene, *zeile); });
  });
}

// A fixed discount that finds nothing in its own order is taken off the goods of another one.
bool HatWartendenRabatt(const IBeleg& auftrag) {
  return std::ranges::any_of(*auftrag.GetSummenDaten(), [&](const ISumTabEntry* zeile) {
    return YIsFestbetrag(*zeile) && GehoertZurRabattierung(*zeile) &&
           !zeile->GetZuschlagBetrag(Y_LumoAnsicht::Mandant()).IsZero() && !IsVereinbart(*zeile);
  });
}

// A chain of invoices stays with the line that makes its own order round. Who has called off all of that may have typed
// the same sum there.
bool FehltRundungDerKette(const IBeleg& anderer, const IBeleg& auftrag) {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  return !auftrag.IsHauptAuftrag() || anderer.GetBelegBruttoSumme(mandant) != auftrag.GetBelegBruttoSumme(mandant);
}

// What rounds a sum is its own, and comes along, but not into a chain of invoices. What was called off has the terms of
// its main order, and may have more. Goods with a customer discount in their prices get no other one, and the totals
// may have that of both orders.
bool HatGleicheZuAbschlaege(const Y_SumTab& summen, const IBeleg& anderer, const IBeleg& vorgaenger,
                            const IBeleg& beleg) {
  if (anderer.GetKid() == vorgaenger.GetKid()) return true;
  if (HatWeiterenRabatt(anderer, vorgaenger) || HatWeiterenRabatt(vorgaenger, anderer)) return false;
  const bool fehltRundung =
      YIsInEinerKette(beleg) ? FehltRundungDerKette(anderer, vorgaenger) : IsNurZumTeilBestellt(anderer);
  const bool imPreis = YHatKundenRabattImPreis(anderer) || YHatKundenRabattImPreis(vorgaenger);
  if (imPreis && BekommtFremdenRabatt(summen, anderer)) return false;
  const auto fehlt = [&](const ISumTabEntry* zeile) {
    if (imPreis && zeile->IsKundenRabattEntry()) return !summen.pFindKey(zeile->GetKid());
    return fehltRundung || !YIsRundung(*zeile, anderer);
  };
  const auto giltFuerBeide = [&](const ISumTabEntry* zeile) {
    return !zeile->IsAbsolut() && !(imPreis && zeile->IsKundenRabattEntry());
  };
  if (std::ranges::any_of(GetFehlende(anderer, vorgaenger, beleg), fehlt)) return false;
  return vorgaenger.IsHauptAuftrag() || (!HatWartendenRabatt(vorgaenger) &&
                                         std::ranges::none_of(GetFehlende(vorgaenger, anderer, beleg), giltFuerBeide));
}

// Two orders share the line that rounds their quote if its sum was changed in between. Here it comes only once.
bool HatGeteilteRundung(const IBeleg& anderer, const IBeleg& vorgaenger, const IBeleg& beleg) {
  if (anderer.GetKid() == vorgaenger.GetKid() || vorgaenger.IsHauptAuftrag()) return false;
  return std::ranges::any_of(GetFehlende(anderer, vorgaenger, beleg), [&](const ISumTabEntry* zeile) {
    const ISumTabEntry* const dort = vorgaenger.GetSummenDaten()->pFindKey(zeile->GetKid());
    return dort && YIsRundung(*zeile, anderer) && !YIsAnderswoBerechnet(*dort, vorgaenger, beleg);
  });
}

// A percentage that its order takes off what was made round is taken off after it here, too.
void PutVorFolgendeProzente(Y_SumTab& summen, const Y_ID& rundung, const Y_SumTab& dort) {
  Y_ListPos hier, original;
  if (!summen.pFindKey(rundung, hier) || !dort.pFindKey(rundung, original)) return;
  int platz = summen.Anzahl();
  for (int i = dort.Anzahl(); --i > original.GetIndex();) {
    const ISumTabEntry& folgende = *dort.pElement(i);
    int gleiche = folgende.IsAbsolut() || !IsVereinbart(folgende) ? -1 : platz - 1;
    while (gleiche >= 0 && !IsGleich(*summen.pElement(gleiche), folgende)) --gleiche;
    if (gleiche >= 0) platz = gleiche;
  }
  if (platz < hier.GetIndex()) summen.SwapElements(Y_ListPos(platz), hier);
}

// An invoice may bill an order beside a contract, and a main order may have a quote beside a bill of quantities.
bool SindVonEinerArt(const IBeleg& a, const IBeleg& b) {
  const auto verkauft = [](const IBeleg& beleg) { return beleg.IsAuftrag() || beleg.IsVertrag(); };
  const auto angeboten = [](const IBeleg& beleg) { return beleg.IsAngebot() || beleg.GetBelegArt().IstLv(); };
  return a.GetBelegArt() == b.GetBelegArt() || (verkauft(a) && verkauft(b)) || (angeboten(a) && angeboten(b));
}

// The one whose totals the document has, and those of its kind
std::vector<const IBeleg*> GetVorgaenger(const IBeleg& beleg, const IBeleg& vorgaenger, const Y_Kid_Set& bekannte) {
  std::vector<const IBeleg*> andere;
  if (!beleg.GetVorgang()) return andere;
  for (const Y_ID& kid : YGetQuellen(beleg))
    if (!bekannte.Contains(kid))
      if (const IBeleg* const anderer = beleg.GetVorgang()->GetBeleg(kid);
          anderer && SindVonEinerArt(*anderer, vorgaenger) && anderer->SupportsBelegSummen())
        andere.push_back(anderer);
  return andere;
}

// Has that one given up a line that came from there? One that it lacks may also have been added here, unless its own
// predecessor has it, too.
bool IsAufgegeben(const ISumTabEntry& zeile, const IBeleg& dort, const IBeleg& beleg) {
  const ISumTabEntry* const dortige = dort.GetSummenDaten()->pFindKey(zeile.GetKid());
  if (!IsVereinbart(zeile)) return false;
  if (dortige) return !dortige->IsVerrechnet() && !IsVereinbart(*dortige);
  const auto hatSie = [&](const IBeleg* anderer) {
    return anderer && anderer->SupportsBelegSummen() && anderer->GetSummenDaten()->pFindKey(zeile.GetKid());
  };
  const Y_Kid_Set davor = dort.GetVorgaengerBelegIds();
  return std::ranges::none_of(GetVorgaenger(beleg, dort, {}), hatSie) &&
         std::ranges::any_of(davor, [&](const Y_ID& kid) { return hatSie(dort.GetVorgang()->GetBeleg(kid)); });
}

// Is what the one has taxed taxed at the same rate in the other?
bool HatGleicheSaetze(const IBeleg& a, const IBeleg& b) {
  const Y_MwstSettings &hier = a.GetMwstSettings(), &dort = b.GetMwstSettings();
  return std::ranges::all_of(*a.GetSummenDaten(), [&](const ISumTabEntry* zeile) {
    const Y_MwstSummenEntry* const mwst = zeile->GetMwstSummenEntry();
    Y_Prozent satz, satzDort;
    return !mwst || mwst->GetAusgangsBetrag(Y_LumoAnsicht::Mandant()).IsZero() ||
           (hier.GetBerechnetenMwstProzent(satz, mwst->GetIdMwstKey()) ==
                dort.GetBerechnetenMwstProzent(satzDort, mwst->GetIdMwstKey()) &&
            satz == satzDort);
  });
}

bool HatGleicheMwst(const IBeleg& a, const IBeleg& b) {
  return a.GetMwstSettings().IsDoppelBerechnungAktiv() == b.GetMwstSettings().IsDoppelBerechnungAktiv() &&
         HatGleicheSaetze(a, b) && HatGleicheSaetze(b, a);
}

// It stays as with the first pieces. A customer who has got another currency since has no rate to choose.
void CheckKurs(const IBeleg& beleg, const IBeleg& voriger, const IBeleg& quelle) {
  const Y_Waehrung &hier = beleg.GetGpWaehrung(), &dort = quelle.GetGpWaehrung();
  if (YIsSameMoney(&hier, &dort) && !hier.IsEqualTo(dort))
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ANDERER_KURS", {voriger.GetBelegNummer(), quelle.GetBelegNummer()});
}

const Y_Anschrift& GetBaustelle(const IBeleg& beleg) {
  return beleg.GetLieferAnschrift().IsEmpty() ? beleg.GetAnschrift() : beleg.GetLieferAnschrift();
}

// What a document for both has only once. A delivery note charges nothing, but the driver goes to one place.
Y_String_Array GetVerschiedenes(const IBeleg& a, const IBeleg& b, const IBeleg& beleg) {
  Y_String_Array namen;
  if (a.GetGpId() != b.GetGpId()) namen.AddTail(YTextOf(L"PARTYSVC"));
  if (beleg.IsLieferschein()) {
    if (!(GetBaustelle(a) == GetBaustelle(b))) namen.AddTail(YTextOf(L"BELEGKOMPONENTE_LIEFERANSCHRIFT"));
    return namen;
  }
  if (!HatGleicheMwst(a, b)) namen.AddTail(YTextOf(L"Y_MwstSummenEntry"));
  if (!a.GetGpWaehrung().IsEqualTo(b.GetGpWaehrung())) namen.AddTail(YTextOf(L"LUMO_UMRECHNUNGSKURS"));
  if (a.GetZahlungsDaten()->GetMaximalenSkontoProzentSatz() != b.GetZahlungsDaten()->GetMaximalenSkontoProzentSatz())
    namen.AddTail(YTextOf(L"REPORT_SKONTO"));
  return namen;
}

void AddVerschiedenes(Y_Error& hinweis, const IBeleg& a, const IBeleg& b, const IBeleg& beleg) {
  const Y_String_Array verschiedenes = GetVerschiedenes(a, b, beleg);
  if (!verschiedenes.IsEmpty())
    hinweis.AddTailErrKey(L"ERF_HINT_ANDERE_BERECHNUNG",
                          {a.GetBelegNummer(), b.GetBelegNummer(), TokenListToString(verschiedenes, L", ")});
}

void ReportAndereZuAbschlaege(const IBeleg& vorgaenger, const std::vector<const IBeleg*>& andere) {
  Y_Error hinweis;
  for (const IBeleg* anderer : andere)
    hinweis.AddTailErrKey(L"ERF_HINT_ANDERE_ZUABSCHLAEGE", {vorgaenger.GetBelegNummer(), anderer->GetBelegNummer()});
  YGetActiveErrorHandler().HandleHints(hinweis);
}
void ReportAndereZuAbschlaege(const Y_SumTab& summen, const IBeleg& beleg, const IBeleg& vorgaenger,
                              std::vector<const IBeleg*> andere) {
  std::erase_if(andere, [&](const IBeleg* anderer) {
    return HatGleicheZuAbschlaege(summen, *anderer, vorgaenger, beleg) &&
           !HatGeteilteRundung(*anderer, vorgaenger, beleg);
  });
  ReportAndereZuAbschlaege(vorgaenger, andere);
}
}  // namespace

void YCheckAndereZuAbschlaege(const Y_SumTab& summen, const IBeleg& beleg, const IBeleg& vorgaenger,
                              const Y_Kid_Set& bekannte) {
  // A chain of invoices has the terms of its order, also from the link before it.
  const IBeleg* const summenAus = YIsInEinerKette(beleg) ? beleg.GetReferenzBeleg() : &vorgaenger;
  if (summenAus) ReportAndereZuAbschlaege(summen, beleg, *summenAus, GetVorgaenger(beleg, *summenAus, bekannte));
}

// Each is compared with the first one: where others differ from that, the user has heard of it.
void YCheckAndereBerechnung(const IBeleg& beleg, const Y_Kid_Set& bekannte) {
  const Y_Kid_Set kids = YGetQuellen(beleg);
  if (!(beleg.SupportsBelegSummen() || beleg.IsLieferschein()) || beleg.IsTransferBeleg() || !beleg.GetVorgang() ||
      std::ranges::all_of(kids, [&](const Y_ID& kid) { return bekannte.Contains(kid); }))
    return;
  std::vector<const IBeleg*> quellen, neue;
  for (const Y_ID& kid : kids)
    if (const IBeleg* const quelle = beleg.GetVorgang()->GetBeleg(kid); quelle && quelle->SupportsBelegSummen())
      (bekannte.Contains(kid) ? quellen : neue).push_back(quelle);
  Y_Error hinweis;
  for (const IBeleg* neuer : neue) {
    const auto erster =
        std::ranges::find_if(quellen, [&](const IBeleg* quelle) { return SindVonEinerArt(*quelle, *neuer); });
    if (erster != quellen.end()) AddVerschiedenes(hinweis, **erster, *neuer, beleg);
    quellen.push_back(neuer);
  }
  YGetActiveErrorHandler().HandleHints(hinweis);
}

// A percentage has to hold for each of the others, and a fixed amount is that of one of them.
void YCheckZuAbschlaegeOhneHerkunft(const IBeleg& beleg, const IBeleg& herkunft) {
  const auto wirkt = [](const ISumTabEntry& zeile) {
    return IsVereinbart(zeile) && !zeile.GetZuschlagBetrag(Y_LumoAnsicht::Mandant()).IsZero();
  };
  const auto bleibtVonDort = [&](const ISumTabEntry* zeile) {
    return herkunft.GetSummenDaten()->pFindKey(zeile->GetKid()) != nullptr;
  };
  Zeilen prozente = GetZeilen(beleg, wirkt), feste = prozente;
  std::erase_if(prozente, std::mem_fn(&ISumTabEntry::IsAbsolut));
  std::erase_if(feste, std::not_fn(std::mem_fn(&ISumTabEntry::IsAbsolut)));
  std::vector<const IBeleg*> alle = GetVorgaenger(beleg, herkunft, {}), andere;
  for (const IBeleg* anderer : alle) {
    Zeilen fehlende = GetZeilen(*anderer, wirkt), rest = prozente;
    StreicheGemeinsame(fehlende, feste, beleg);
    StreicheGemeinsame(fehlende, rest, beleg);
    if (!fehlende.empty() || std::ranges::any_of(rest, bleibtVonDort)) andere.push_back(anderer);
  }
  ReportAndereZuAbschlaege(herkunft, std::ranges::any_of(feste, bleibtVonDort) ? alle : andere);
}

const IBeleg* YFindNeuenAbruf(const IBeleg& beleg, const IBeleg& quelle) {
  const IBeleg* const hauptAuftrag = YIsInEinerKette(beleg) ? beleg.GetReferenzBeleg() : nullptr;
  const IBeleg* const abruf = quelle.IsLieferschein() ? quelle.GetReferenzBeleg() : &quelle;
  const bool istNeu = hauptAuftrag && hauptAuftrag->IsHauptAuftrag() && abruf && abruf->IsAuftrag() &&
                      abruf->GetUebergebbarePosStkZahl() == abruf->GetPosStkZahl();
  return istNeu ? abruf : nullptr;
}

void YCheckVereinbartesDesAbrufs(const IBeleg& beleg, const IBeleg& abruf) {
  const IBeleg& hauptAuftrag = *beleg.GetReferenzBeleg();
  ReportAndereZuAbschlaege(*beleg.GetSummenDaten(), beleg, hauptAuftrag, {&abruf});
  Y_Error hinweis;
  AddVerschiedenes(hinweis, hauptAuftrag, abruf, beleg);
  YGetActiveErrorHandler().HandleHints(hinweis);
}

void YCheckSpaetVereinbarte(const Y_KettenRechnung& rechnung, const IBeleg& vorgaenger) {
  const IBeleg *const auftrag = rechnung.GetReferenzBeleg(), *const voriges = rechnung.GetVorgaengerBeleg();
  if (auftrag && voriges && voriges != auftrag) CheckKurs(rechnung, *voriges, *auftrag);
  if (!auftrag || !vorgaenger.IsTeilRechnung()) return;
  const auto gilt = [&](const ISumTabEntry& zeile) {
    return IsVereinbart(zeile) && !(rechnung.IsSchlussRechnung() && zeile.IsSicherheitsEinbEntry());
  };
  const auto entfaellt = [&](const ISumTabEntry* zeile) {
    return gilt(*zeile) && IsAufgegeben(*zeile, *auftrag, rechnung);
  };
  Zeilen fehlende = GetZeilen(*auftrag, gilt), eigene = GetZeilen(rechnung);
  StreicheGemeinsame(fehlende, eigene, rechnung);  // links that have charged nothing yet leave it the new amount
  bool istEineEntfallen = false;
  for (const IBeleg* glied : YGetGliederVor(rechnung, Y_AtVKBelegArt::TeilRechnung())) {
    Zeilen berechnete = GetZeilen(*glied);
    StreicheGemeinsame(fehlende, berechnete, rechnung);
    istEineEntfallen |= glied == &vorgaenger && std::ranges::any_of(berechnete, entfaellt);
  }
  const bool istNeuGerundet = std::ranges::any_of(
      *auftrag->GetSummenDaten(), [&](const auto* zeile) { return YIsAndersGerundet(*zeile, *auftrag, rechnung); });
  if (!fehlende.empty() || istEineEntfallen || istNeuGerundet)
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ANDERE_ZUABSCHLAEGE",
                                        {vorgaenger.GetBelegNummer(), auftrag->GetBelegNummer()});
  for (const IBeleg* const frueherer : {&vorgaenger, auftrag})
    if (!HatGleicheSaetze(*frueherer, rechnung)) {  // a second rate that comes late is due of all
      YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ANDERE_MWST",
                                          {rechnung.GetBelegNummer(), frueherer->GetBelegNummer()});
      break;
    }
}

void YCheckProzenteDerVorigen(const IBeleg& rechnung, const IBeleg& auftrag) {
  if (!rechnung.GetVorgang() || !rechnung.IsRechnung() || !(auftrag.IsAuftrag() || auftrag.IsHauptAuftrag())) return;
  const IBeleg* vorige = nullptr;
  for (const IBeleg* const andere : YGetTeile(*rechnung.GetVorgang(), Y_AtVKBelegArt::Rechnung(), auftrag.GetKid()))
    if (andere->GetKid() != rechnung.GetKid() && andere->GetGutschreibbarePosStkZahl() > 0 &&
        andere->GetSummenDaten()->GetHerkunftsBelegId() == X_Id(auftrag.GetKid()))
      vorige = andere;
  if (!vorige) return;
  const auto istNeu = [&](const ISumTabEntry* zeile) {
    if (zeile->IsAbsolut() || !rechnung.GetSummenDaten()->pFindKey(zeile->GetKid())) return false;
    const ISumTabEntry* const dort = vorige->GetSummenDaten()->pFindKey(zeile->GetKid());
    if (!dort || !IsVereinbart(*dort)) return IsVereinbart(*zeile);
    return !zeile->IsVariabel() && dort->GetZuschlagPrz() != zeile->GetZuschlagPrz();
  };
  if (std::ranges::any_of(*auftrag.GetSummenDaten(), istNeu))
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_PROZENTE_DER_VORIGEN",
                                        {vorige->GetBelegNummer(), auftrag.GetBelegNummer()});
}

void YBehalteGetippteSaetze(Y_SumTab& summen) {
  for (ISumTabEntry* const zeile : summen)
    if (auto* const vorMwst = dynamic_cast<Y_ZuAbschlagVorMwstEntry*>(zeile);
        vorMwst && vorMwst->IsVariabel() && !FolgtStufen(*vorMwst))
      vorMwst->SetVariabel(false);
}

void YCheckNeuVereinbarte(const IBeleg& beleg, const IBeleg& vorgaenger) {
  if (YIsInEinerKette(beleg) || beleg.IsGutschrift() || beleg.IsTransferBeleg() || !beleg.SupportsBelegSummen()) return;
  Zeilen fehlende = GetZeilen(vorgaenger, IsVereinbart), eigene = GetZeilen(beleg);
  StreicheGemeinsame(fehlende, eigene, beleg);
  std::erase_if(fehlende, [&](const ISumTabEntry* zeile) {
    return zeile->IsAbsolut() &&
           (YSindNurCents(zeile->GetZuschlagBetrag(Y_LumoAnsicht::Mandant()), *vorgaenger.GetSummenDaten()) ||
            (beleg.IsVertrag() && YIsRundung(*zeile, vorgaenger)));  // the invoices beside it have that
  });
  const auto entfaellt = [&](const ISumTabEntry* zeile) { return IsAufgegeben(*zeile, vorgaenger, beleg); };
  CheckKurs(beleg, beleg, vorgaenger);
  Y_Error hinweis;
  if (!fehlende.empty() || std::ranges::any_of(eigene, entfaellt))
    hinweis.AddTailErrKey(L"ERF_HINT_ANDERE_ZUABSCHLAEGE", {beleg.GetBelegNummer(), vorgaenger.GetBelegNummer()});
  if (!HatGleicheMwst(beleg, vorgaenger))
    hinweis.AddTailErrKey(L"ERF_HINT_ANDERE_MWST", {beleg.GetBelegNummer(), vorgaenger.GetBelegNummer()});
  YGetActiveErrorHandler().HandleHints(hinweis);
}

bool YErgaenzeRundungAnderer(Y_SumTab& summen, const IBeleg& beleg, const IBeleg& vorgaenger,
                             const Y_Kid_Set& bekannte) {
  if (YIsInEinerKette(beleg)) return false;
  Y_SumTabEntryListe rundungen;
  std::vector<std::pair<Y_ID, const IBeleg*>> herkunft;
  Y_Error hinweis;
  for (const IBeleg* anderer : GetVorgaenger(beleg, vorgaenger, bekannte))
    for (const ISumTabEntry* zeile : *anderer->GetSummenDaten()) {
      const auto* const rundung = dynamic_cast<const Y_ZuAbschlagEntry*>(zeile);
      if (!rundung || summen.pFindKey(rundung->GetKid()) || rundungen.pFind(&ISumTabEntry::GetKid, rundung->GetKid()) ||
          !YIsRundung(*rundung, *anderer))
        continue;
      auto kopie = Y_SumTabGpPreisAktualisierer::CreateCopy(*rundung, summen);
      if (HatGleicheZuAbschlaege(summen, *anderer, vorgaenger, beleg) &&
          YLeaveRestDerRundung(*kopie, *anderer, beleg, hinweis)) {
        rundungen.AddTail(std::move(kopie));
        herkunft.emplace_back(zeile->GetKid(), anderer);
      }
    }
  if (rundungen.IsEmpty()) return false;
  YGetActiveErrorHandler().HandleHints(hinweis);
  summen.AppendZuAbschlagEntry(rundungen);
  if (!rundungen.IsEmpty()) return false;  // there was no place for them
  for (const auto& [rundung, anderer] : herkunft) PutVorFolgendeProzente(summen, rundung, *anderer->GetSummenDaten());
  // Who types another sum changes that line, as if its order had been the first one.
  if (Y_BruttoSummenEntry* const brutto = summen.FindBruttoSummenEntry(); brutto && !brutto->GetRefZuAbschlagEntry())
    brutto->SetAusgleich(herkunft.front().first);
  return true;
}

bool YErgaenzeRundungDesGanzen(Y_SumTab& summen, const IBeleg& beleg, const IBeleg& vorgaenger, const IBeleg& quelle) {
  const bool waehltAus = quelle.IsAngebot() && quelle.GetKid() != vorgaenger.GetKid();
  if (!(waehltAus || beleg.IsVertrag()) || IsNurZumTeilBestellt(quelle)) return false;
  Y_Kid_Set andere = YGetQuellen(beleg);
  andere.Remove(quelle.GetKid());
  if (!YErgaenzeRundungAnderer(summen, beleg, vorgaenger, andere)) return false;
  if (waehltAus)  // he has heard otherwise
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_RUNDUNG_DES_GANZEN", {quelle.GetBelegNummer()});
  return true;
}

bool YEntferneRundungVon(const IBeleg& vorgaenger, const IBeleg& beleg) {
  const Y_Kid_Set andere = YGetQuellen(beleg);
  if (YIsInEinerKette(beleg) || !beleg.GetVorgang() || andere.IsEmpty() || andere.Contains(vorgaenger.GetKid()))
    return false;
  bool entfernt = false;
  for (const ISumTabEntry* zeile : *vorgaenger.GetSummenDaten()) {
    const auto hatSieAuch = [&](const Y_ID& kid) {  // a copy in an older file has the line of its original
      const IBeleg* const anderer = beleg.GetVorgang()->GetBeleg(kid);
      return anderer && anderer->SupportsBelegSummen() && anderer->GetSummenDaten()->pFindKey(zeile->GetKid());
    };
    if (Y_ListPos pos; beleg.GetSummenDaten()->pFindKey(zeile->GetKid(), pos) && YIsRundung(*zeile, vorgaenger) &&
                       std::ranges::none_of(andere, hatSieAuch))
      entfernt |= beleg.GetSummenDaten()->RemoveEntry(pos);
  }
  if (Y_BruttoSummenEntry* const brutto = entfernt ? beleg.GetSummenDaten()->FindBruttoSummenEntry() : nullptr)
    brutto->ForgetEntferntenAusgleich();
  return entfernt;
}

void YVereinigeRundungen(IBeleg& kopie, const IBeleg& quelle) {
  Y_SumTab& summen = *kopie.GetSummenDaten();
  Y_BruttoSummenEntry* const brutto = summen.FindBruttoSummenEntry();
  if (!brutto) return;
  for (const ISumTabEntry* zeile : *quelle.GetSummenDaten()) {
    Y_ListPos pos;
    const ISumTabEntry* const weitere = summen.pFindKey(zeile->GetKid(), pos);
    Y_ZuAbschlagEntry* const eigene = brutto->GetRefZuAbschlagEntry();
    if (!weitere || weitere == eigene || !quelle.GetVorgang() || !YIsRundung(*zeile, quelle)) continue;
    if (eigene) {
      const auto betrag =
          YJeAnsicht([&](Y_LumoAnsicht a) { return eigene->GetZuschlagBetrag(a) + weitere->GetZuschlagBetrag(a); });
      if (eigene->SetZuschlagBetragTo(betrag.Gp, betrag.Mandant)) summen.RemoveEntry(pos);
    } else {
      brutto->SetAusgleich(weitere->GetKid());
    }
  }
  // What is called off again still has the line of its main order, which leaves it the rest of that.
  const Y_ZuAbschlagEntry* const rundung = brutto->GetRefZuAbschlagEntry();
  const IBeleg* const hauptAuftrag = kopie.ContainsUebernommenePositionen() ? kopie.GetRefHauptAuftrag() : nullptr;
  if (!rundung || !hauptAuftrag || !YIsRundung(*rundung, *hauptAuftrag)) brutto->RenewAusgleich();
}
