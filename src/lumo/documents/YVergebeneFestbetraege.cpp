#include "lumo/documents/YVergebeneFestbetraege.h"

#include <algorithm>
#include <set>

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/YKettenRechnung.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/settlement/YKundenRabattAngleich.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totals/YRundungsAusgleich.h"
#include "lumo/totals/YSumTabGpPreisAktualisierer.h"
#include "lumo/totalstable/YBruttoSummenEntry.h"
#include "lumo/totalstable/YGewaehrleistungsEinbEntry.h"
#include "lumo/totalstable/YMwstSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZahlung.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"
#include "platform/core/YMakeString.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YAnschrift.h"
#include "platform/trade/YAtGutschriftsStatus.h"
#include "platform/trade/YWaehrung.h"

namespace {
// A fixed discount has to wait for something to be taken off.
bool IsBerechnet(const IBeleg& beleg, const Y_ID& zeile) {
  const ISumTabEntry* const dort = beleg.GetSummenDaten()->pFindKey(zeile);
  const auto* const vorMwst = dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(dort);
  return dort && dort->IsAktiv() && (!vorMwst || vorMwst->HasWirkung());
}

bool IsErstattet(const IBeleg& rechnung, const Y_ID& zeile) {
  return std::ranges::any_of(YGetTeile(*rechnung.GetVorgang(), Y_AtVKBelegArt::Gutschrift(), rechnung.GetKid()),
                             [&](const IBeleg* gutschrift) { return IsBerechnet(*gutschrift, zeile); });
}

// By another document than this one, and not refunded since
bool IsVergeben(const IBeleg& teil, const IBeleg& beleg, const Y_ID& zeile) {
  return teil.GetKid() != beleg.GetKid() && !teil.GetGutschriftsStatus().IsGutgeschrieben() &&
         IsBerechnet(teil, zeile) && !IsErstattet(teil, zeile);
}

bool IsInEinerKette(const IBeleg& beleg) {  // which bills one order
  return beleg.IsAbschlagsZahlung() || beleg.IsTeilRechnung() || beleg.IsSchlussRechnung();
}

// A chain of invoices deducts its own: only a plain one before it may have charged the same.
std::vector<IBeleg*> GetAndereTeile(const IBeleg& ganzer, const IBeleg& beleg) {
  const Y_AtVKBelegArt art = IsInEinerKette(beleg) ? Y_AtVKBelegArt::Rechnung() : beleg.GetBelegArt();
  return YGetTeile(*beleg.GetVorgang(), art, ganzer.GetKid());
}

std::vector<const IBeleg*> GetBerechnende(const ISumTabEntry& zeile, const std::vector<IBeleg*>& andereTeile,
                                          const IBeleg& beleg) {
  std::vector<const IBeleg*> berechnende;
  std::ranges::copy_if(andereTeile, std::back_inserter(berechnende),
                       [&](const IBeleg* teil) { return IsVergeben(*teil, beleg, zeile.GetKid()); });
  return berechnende;
}

bool IsAnderswoBerechnet(const ISumTabEntry& zeile, const IBeleg& ganzer, const IBeleg& beleg) {
  return !GetBerechnende(zeile, GetAndereTeile(ganzer, beleg), beleg).empty();
}

// Does the line make a sum round? A document for two orders has that of each, and so has what is made from it.
bool IsRundung(const ISumTabEntry& zeile, const IBeleg& beleg, Y_Kid_Set& besuchte) {
  if (!zeile.IsAbsolut() || !besuchte.Add(beleg.GetKid())) return false;
  const Y_BruttoSummenEntry* const brutto =
      beleg.SupportsBelegSummen() ? beleg.GetSummenDaten()->FindBruttoSummenEntry() : nullptr;
  const ISumTabEntry* const eigene = brutto ? brutto->GetRefZuAbschlagEntry() : nullptr;
  if (eigene && eigene->GetKid() == zeile.GetKid()) return true;  // of which this one may have a part
  return std::ranges::any_of(beleg.GetVorgaengerBelegIds(), [&](const Y_ID& kid) {
    const IBeleg* const davor = beleg.GetVorgang()->GetBeleg(kid);
    return davor && IsRundung(zeile, *davor, besuchte);
  });
}
bool IsRundung(const ISumTabEntry& zeile, const IBeleg& beleg) {
  Y_Kid_Set besuchte;
  return IsRundung(zeile, beleg, besuchte);
}

bool SindNurCents(const Y_Currency& betrag, const Y_SumTab& summen) {  // YRundungsAusgleich.h sees to them
  return betrag.Abs() < summen.GetWaehrung(Y_LumoAnsicht::Mandant())->GetKleinstenBetrag() * 100;
}

// What others have charged of the line that makes a sum round is theirs. The rest comes here: all of it in the first
// document, and later what a sum that was agreed on since differs by. An order may have been negotiated again since.
// That is between it and its customer: the next one from the quote does not pay for it, nor gets more off than the
// quote says. Nor do they share that line for cents: an invoice for both would have only one part of it.
bool LeaveRestDerRundung(ISumTabEntry& rundung, const std::vector<const IBeleg*>& andere, const IBeleg& beleg) {
  if (andere.empty()) return true;
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  const Y_Currency ganze = rundung.GetZuschlagBetrag(mandant), keine;
  Y_Currency rest = ganze;
  for (const IBeleg* anderer : andere)
    rest -= anderer->GetSummenDaten()->pFindKey(rundung.GetKid())->GetZuschlagBetrag(mandant);
  if (beleg.IsAuftrag()) rest = std::clamp(rest, std::min(ganze, keine), std::max(ganze, keine));
  const bool gibtEinen = beleg.IsAuftrag() ? !SindNurCents(rest, *rundung.GetSumTab()) : !rest.IsZero();
  return gibtEinen && rundung.SetZuschlagBetragTo(mandant, rest);
}

// Either the sum was agreed on anew, or somebody has given more off in the other invoice: then it would come back here.
void TellRestDerRundung(const IBeleg& ganzer, const std::vector<const IBeleg*>& andere, const IBeleg& beleg,
                        Y_Error& hinweis) {
  if (!andere.empty() && beleg.GetBelegArt().IsValidRechnung())
    hinweis.AddTailErrKey(L"ERF_HINT_RUNDUNG_GEAENDERT", {ganzer.GetBelegNummer(), andere.back()->GetBelegNummer()});
}

// Who deletes the freight of an order and types it anew has another line there: an earlier invoice may still charge the
// old one, as it may charge one that was typed only there. One with the totals of another order charges the freight of
// that.
std::vector<const IBeleg*> GetBerechnendeAnstatt(const ISumTabEntry& zeile, const std::vector<IBeleg*>& andereTeile,
                                                 const IBeleg& beleg, const IBeleg& vorgaenger) {
  const auto istErsetzt = [&](const IBeleg& teil, const ISumTabEntry& alte) {
    const X_Id& herkunft = teil.GetSummenDaten()->GetHerkunftsBelegId();
    return (herkunft.IsNull() || herkunft == X_Id(vorgaenger.GetKid())) && YIsFestbetrag(alte) &&
           alte.ClassName() == zeile.ClassName() && alte.GetKurzBez() == zeile.GetKurzBez() &&
           !vorgaenger.GetSummenDaten()->pFindKey(alte.GetKid()) && IsVergeben(teil, beleg, alte.GetKid()) &&
           !IsRundung(alte, teil);
  };
  std::vector<const IBeleg*> berechnende;
  std::ranges::copy_if(andereTeile, std::back_inserter(berechnende), [&](const IBeleg* teil) {
    return std::ranges::any_of(*teil->GetSummenDaten(),
                               [&](const ISumTabEntry* alte) { return istErsetzt(*teil, *alte); });
  });
  return berechnende;
}

bool IsVereinbart(const ISumTabEntry& zeile) {  // a discount, a surcharge or a retention that counts
  const auto* const vorMwst = dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(&zeile);
  return zeile.IsAktiv() && !zeile.IsVerrechnet() &&
         (vorMwst ? vorMwst->HasWirkung() : zeile.IsZuAbschlagNachMwstEntry());
}

std::vector<const ISumTabEntry*> GetWirkende(const IBeleg& beleg) {
  std::vector<const ISumTabEntry*> zeilen;
  std::ranges::copy_if(*beleg.GetSummenDaten(), std::back_inserter(zeilen), [](const ISumTabEntry* zeile) {
    return IsVereinbart(*zeile) && !zeile->GetZuschlagBetrag(Y_LumoAnsicht::Mandant()).IsZero();
  });
  return zeilen;
}

bool IsGleich(const ISumTabEntry& a, const ISumTabEntry& b) {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  if (a.ClassName() != b.ClassName() || a.IsAbsolut() != b.IsAbsolut()) return false;
  if (a.IsVariabel() && a.GetKid() == b.GetKid()) return true;  // its value depends on how much a document bills
  return a.IsAbsolut() ? a.GetZuschlagBetrag(mandant) == b.GetZuschlagBetrag(mandant)
                       : a.GetZuschlagPrz() == b.GetZuschlagPrz();
}

// What the one has agreed on and the other has not. A percentage of the one stands for that of the other. A fixed
// amount does not, but for one of a main order: two orders from one quote pay twice.
std::vector<const ISumTabEntry*> GetFehlende(const IBeleg& dort, const IBeleg& hier, const IBeleg& beleg) {
  const auto gilt = [](const ISumTabEntry* zeile) { return IsVereinbart(*zeile); };
  std::vector<const ISumTabEntry*> fehlende;
  std::ranges::copy_if(*dort.GetSummenDaten(), std::back_inserter(fehlende), gilt);
  for (const ISumTabEntry* zeile : *hier.GetSummenDaten()) {
    const auto istGleich = [&](const ISumTabEntry* andere) {
      return IsGleich(*zeile, *andere) &&
             (!zeile->IsAbsolut() || (hier.IsHauptAuftrag() && zeile->GetKid() == andere->GetKid()));
    };
    if (const auto gleiche = std::ranges::find_if(fehlende, istGleich); gleiche != fehlende.end() && gilt(zeile))
      fehlende.erase(gleiche);
  }
  std::erase_if(fehlende, [&](const ISumTabEntry* zeile) {
    return zeile->IsAbsolut() && IsAnderswoBerechnet(*zeile, dort, beleg);
  });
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

// A fixed discount that finds nothing in its own order is taken off the goods of another one.
bool HatWartendenRabatt(const IBeleg& auftrag) {
  return std::ranges::any_of(*auftrag.GetSummenDaten(), [&](const ISumTabEntry* zeile) {
    const bool zaehlt = !zeile->IsKundenRabattEntry() || auftrag.GetRabattEinstellungen().IsQuendKundenRabatt();
    return YIsFestbetrag(*zeile) && zaehlt && !zeile->GetZuschlagBetrag(Y_LumoAnsicht::Mandant()).IsZero() &&
           !IsVereinbart(*zeile);
  });
}

// What rounds a sum is its own, and comes along; only a chain of invoices stays with the line of its order. What was
// called off has the terms of its main order, and may have more. Goods with a customer discount in their prices get no
// other one, and the totals may have that of both orders.
bool HatGleicheZuAbschlaege(const Y_SumTab& summen, const IBeleg& anderer, const IBeleg& vorgaenger,
                            const IBeleg& beleg) {
  if (anderer.GetKid() == vorgaenger.GetKid()) return true;
  if (HatWeiterenRabatt(anderer, vorgaenger) || HatWeiterenRabatt(vorgaenger, anderer)) return false;
  const bool fehltRundung = (IsInEinerKette(beleg) && !vorgaenger.IsHauptAuftrag()) || IsNurZumTeilBestellt(anderer);
  const bool imPreis = YHatKundenRabattImPreis(anderer) || YHatKundenRabattImPreis(vorgaenger);
  const auto fehlt = [&](const ISumTabEntry* zeile) {
    if (imPreis && zeile->IsKundenRabattEntry()) return !summen.pFindKey(zeile->GetKid());
    return fehltRundung || !IsRundung(*zeile, anderer);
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
    return dort && IsRundung(*zeile, anderer) && !IsAnderswoBerechnet(*dort, vorgaenger, beleg);
  });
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

// A document has one warranty retention, whichever invoice has agreed on it anew.
const ISumTabEntry* FindGleiche(const Y_SumTab& summen, const ISumTabEntry& zeile) {
  if (zeile.IsGewaehrleistungsEinbEntry()) return summen.FindGewaehrleistungsEinbEntry();
  return summen.pFindKey(zeile.GetKid());
}

// Where it stood: a percentage behind a fixed amount is due of that, too.
void AddNachMwst(Y_SumTab& summen, const Y_SumTab& dort, int index) {
  const ISumTabEntry& zeile = *dort.pElement(index);
  if (!zeile.IsZuAbschlagNachMwstEntry() || FindGleiche(summen, zeile)) return;
  Y_ListPos naechste;
  while (++index < dort.Anzahl() && !summen.IsValid(naechste))
    if (dort.pElement(index)->IsZuAbschlagNachMwstEntry())
      if (const ISumTabEntry* const hier = FindGleiche(summen, *dort.pElement(index)))
        summen.pFindKey(hier->GetKid(), naechste);
  auto kopie = zeile.CreateCopy(&summen);
  if (summen.IsValid(naechste)) summen.InsertBefore(naechste, std::move(kopie));
  else summen.AppendEntry(std::move(kopie));
}

// What the line refers to, as far as this invoice is part of that
Y_Currency GetBezug(const ISumTabEntry& zeile, const Y_SumTab& summen, const Y_SumTab& rechnung) {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  const Y_BruttoSummenEntry* const brutto = rechnung.FindBruttoSummenEntry();
  Y_Currency bezug = brutto ? brutto->GetAusgangsBetrag(mandant) : Y_Currency();
  if (zeile.IsGewaehrleistungsEinbEntry() || zeile.HasBruttoSummenBezug()) return bezug;
  for (const ISumTabEntry* davor : summen) {
    if (davor == &zeile) break;
    if (!davor->IsZuAbschlagNachMwstEntry()) continue;
    if (const ISumTabEntry* const dort = FindGleiche(rechnung, *davor)) bezug += dort->GetZuschlagBetrag(mandant);
  }
  return bezug;
}

// Some of the invoices may have had another percentage or none, or the same one of another sum, since their lines stood
// in another order: then it is what all of them charged or held back.
void TakeSatzAller(ISumTabEntry& zeile, const Y_SumTab& summen, const std::vector<const Y_SumTab*>& alle) {
  Y_Currency betrag, bezug;
  bool gleich = true;
  for (const Y_SumTab* tabelle : alle) {
    const ISumTabEntry* const dort = FindGleiche(*tabelle, zeile);
    gleich &= dort && dort->GetZuschlagPrz() == zeile.GetZuschlagPrz();
    if (dort) betrag += dort->GetZuschlagBetrag(Y_LumoAnsicht::Mandant());
    bezug += GetBezug(zeile, summen, *tabelle);
  }
  const double kleinster = summen.GetWaehrung(Y_LumoAnsicht::Mandant())->GetKleinstenBetrag().ToDouble();
  const double ergibt = bezug.ToDouble() * zeile.GetZuschlagPrz().GetValue() / 100;
  gleich &= std::abs(ergibt - betrag.ToDouble()) < kleinster * double(alle.size());  // but for their roundings
  if (gleich || bezug.IsZero()) return;
  if (!zeile.SetZuschlagProzentTo(Y_Prozent(100 * betrag.ToDouble() / bezug.ToDouble())))
    zeile.SetZuschlagProzentTo(Y_Prozent(0));  // refused: a retention is never paid out
}
}  // namespace

void YCheckAndereZuAbschlaege(const Y_SumTab& summen, const IBeleg& beleg, const IBeleg& vorgaenger,
                              const Y_Kid_Set& bekannte) {
  // A chain of invoices has the terms of its order, also from the link before it.
  const IBeleg* const summenAus = IsInEinerKette(beleg) ? beleg.GetReferenzBeleg() : &vorgaenger;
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
    const Y_String_Array verschiedenes =
        erster == quellen.end() ? Y_String_Array() : GetVerschiedenes(**erster, *neuer, beleg);
    if (!verschiedenes.IsEmpty())
      hinweis.AddTailErrKey(L"ERF_HINT_ANDERE_BERECHNUNG", {(*erster)->GetBelegNummer(), neuer->GetBelegNummer(),
                                                            TokenListToString(verschiedenes, L", ")});
    quellen.push_back(neuer);
  }
  YGetActiveErrorHandler().HandleHints(hinweis);
}

// A percentage has to hold for each of the others, and a fixed amount is that of one of them.
void YCheckZuAbschlaegeOhneHerkunft(const IBeleg& beleg, const IBeleg& herkunft) {
  std::vector<const ISumTabEntry*> festeHier = GetWirkende(beleg);
  const auto prozente = std::ranges::stable_partition(festeHier, &ISumTabEntry::IsAbsolut);
  const std::vector<const ISumTabEntry*> prozenteHier(prozente.begin(), prozente.end());
  festeHier.erase(prozente.begin(), prozente.end());
  const auto bleibtVonDort = [&](const ISumTabEntry* zeile) {
    return herkunft.GetSummenDaten()->pFindKey(zeile->GetKid()) != nullptr;
  };
  std::vector<const IBeleg*> alle = GetVorgaenger(beleg, herkunft, {}), andere;
  for (const IBeleg* anderer : alle) {
    std::vector<const ISumTabEntry*> rest = prozenteHier;
    bool fehlt = false;
    for (const ISumTabEntry* zeile : GetWirkende(*anderer)) {
      std::vector<const ISumTabEntry*>& hier = zeile->IsAbsolut() ? festeHier : rest;
      const auto gleiche = std::ranges::find_if(hier, [&](const auto* eine) { return IsGleich(*eine, *zeile); });
      if (gleiche != hier.end()) hier.erase(gleiche);
      else fehlt |= !zeile->IsAbsolut() || !IsAnderswoBerechnet(*zeile, *anderer, beleg);
    }
    if (fehlt || std::ranges::any_of(rest, bleibtVonDort)) andere.push_back(anderer);
  }
  ReportAndereZuAbschlaege(herkunft, std::ranges::any_of(festeHier, bleibtVonDort) ? alle : andere);
}

const IBeleg* YFindNeuenAbruf(const IBeleg& beleg, const IBeleg& quelle) {
  const IBeleg* const hauptAuftrag = IsInEinerKette(beleg) ? beleg.GetReferenzBeleg() : nullptr;
  const IBeleg* const abruf = quelle.IsLieferschein() ? quelle.GetReferenzBeleg() : &quelle;
  const bool istNeu = hauptAuftrag && hauptAuftrag->IsHauptAuftrag() && abruf && abruf->IsAuftrag() &&
                      abruf->GetUebergebbarePosStkZahl() == abruf->GetPosStkZahl();
  return istNeu ? abruf : nullptr;
}

void YCheckZuAbschlaegeDesAbrufs(const IBeleg& beleg, const IBeleg& abruf) {
  ReportAndereZuAbschlaege(*beleg.GetSummenDaten(), beleg, *beleg.GetReferenzBeleg(), {&abruf});
}

void YCheckSpaetVereinbarte(const Y_KettenRechnung& rechnung, const IBeleg& vorgaenger) {
  const IBeleg *const auftrag = rechnung.GetReferenzBeleg(), *const voriges = rechnung.GetVorgaengerBeleg();
  if (auftrag && voriges && voriges != auftrag && !rechnung.GetGpWaehrung().IsEqualTo(auftrag->GetGpWaehrung()))
    YGetActiveErrorHandler().HandleHint(
        L"ERF_HINT_ANDERE_BERECHNUNG",
        {voriges->GetBelegNummer(), auftrag->GetBelegNummer(), YTextOf(L"LUMO_UMRECHNUNGSKURS")});
  Y_Kid_Array glieder;
  if (!auftrag || !vorgaenger.IsTeilRechnung() || !rechnung.GetVorgaengerTeilRechnungsIds(glieder)) return;
  const Y_SumTab& dort = *auftrag->GetSummenDaten();
  const auto stehtInDerKette = [&](const ISumTabEntry* zeile) {
    const auto istSie = [&](const ISumTabEntry* andere) {  // or the same, which the user has added to an invoice
      return IsGleich(*zeile, *andere) && (zeile->GetKid() == andere->GetKid() || !dort.pFindKey(andere->GetKid()));
    };
    return std::ranges::any_of(glieder, [&](const Y_ID& kid) {
      const IBeleg* const glied = rechnung.GetVorgang()->GetBeleg(kid);
      return glied && std::ranges::any_of(*glied->GetSummenDaten(), istSie);
    });
  };
  if (std::ranges::any_of(dort, [&](const ISumTabEntry* zeile) {
        return IsVereinbart(*zeile) && !zeile->IsSicherheitsEinbEntry() && !stehtInDerKette(zeile);
      }))
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ANDERE_ZUABSCHLAEGE",
                                        {vorgaenger.GetBelegNummer(), auftrag->GetBelegNummer()});
  if (!HatGleicheSaetze(vorgaenger, rechnung))  // a second rate that comes late is due of all
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ANDERE_MWST",
                                        {rechnung.GetBelegNummer(), vorgaenger.GetBelegNummer()});
}

void YCheckNeuVereinbarte(const IBeleg& beleg, const IBeleg& vorgaenger) {
  if (IsInEinerKette(beleg) || beleg.IsGutschrift() || beleg.IsTransferBeleg() || !beleg.SupportsBelegSummen()) return;
  const Y_SumTab &hier = *beleg.GetSummenDaten(), &dort = *vorgaenger.GetSummenDaten();
  const auto gehtAnAndere = [&](const ISumTabEntry* zeile) {
    return zeile->IsAbsolut() && (SindNurCents(zeile->GetZuschlagBetrag(Y_LumoAnsicht::Mandant()), dort) ||
                                  IsAnderswoBerechnet(*zeile, vorgaenger, beleg));
  };
  const auto fehlt = [&](const ISumTabEntry* zeile) {
    return IsVereinbart(*zeile) && !gehtAnAndere(zeile) &&
           std::ranges::none_of(hier, [&](const ISumTabEntry* eigene) { return IsGleich(*eigene, *zeile); });
  };
  // A line that is missing there may also have been added here.
  const auto entfaellt = [&](const ISumTabEntry* eigene) {
    const ISumTabEntry* const dortige = dort.pFindKey(eigene->GetKid());
    return dortige && !dortige->IsVerrechnet() && !IsVereinbart(*dortige) && IsVereinbart(*eigene);
  };
  Y_Error hinweis;
  if (std::ranges::any_of(dort, fehlt) || std::ranges::any_of(hier, entfaellt))
    hinweis.AddTailErrKey(L"ERF_HINT_ANDERE_ZUABSCHLAEGE", {beleg.GetBelegNummer(), vorgaenger.GetBelegNummer()});
  if (!HatGleicheMwst(beleg, vorgaenger))
    hinweis.AddTailErrKey(L"ERF_HINT_ANDERE_MWST", {beleg.GetBelegNummer(), vorgaenger.GetBelegNummer()});
  YGetActiveErrorHandler().HandleHints(hinweis);
}

bool YIsDurchAbschlaegeNegativ(const IBeleg& beleg) {
  constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  const Y_Currency ware = beleg.SupportsBelegSummen() ? beleg.GetBelegPositionsSumme(mandant) : Y_Currency(), null;
  if (ware <= null || std::min(beleg.GetBelegNettoSumme(mandant), beleg.GetBelegSumme(mandant)) >= null) return false;
  Y_Currency abschlaege;
  for (const ISumTabEntry* zeile : *beleg.GetSummenDaten())
    if (YIsFestbetrag(*zeile) && zeile->GetZuschlagBetrag(mandant) < null)
      abschlaege += zeile->GetZuschlagBetrag(mandant);
  return ware + abschlaege < null && !YFehltAbzug(beleg);
}

void YCheckAbschlaegeUeberWare(const IBeleg& beleg) {
  if (YIsDurchAbschlaegeNegativ(beleg))
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ABSCHLAEGE_UEBER_WARE", {beleg.GetBelegNummer()});
}

bool YBerechnetFestbetraegeWeiter(const IBeleg& beleg) {
  const X_Id& herkunft = beleg.GetSummenDaten()->GetHerkunftsBelegId();
  const IBeleg* const ganzer =
      herkunft.IsNull() || !beleg.GetVorgang() ? nullptr : beleg.GetVorgang()->GetBeleg(herkunft.ToKid());
  return ganzer && std::ranges::any_of(*ganzer->GetSummenDaten(), [&](const ISumTabEntry* zeile) {
           return YIsFestbetrag(*zeile) && IsBerechnet(beleg, zeile->GetKid()) && !IsRundung(*zeile, *ganzer);
         });
}

void YCheckVergebeneFestbetraege(Y_SumTab& summen, const IBeleg& beleg, const IBeleg& vorgaenger) {
  if (beleg.IsAbschlagsZahlung() || (IsInEinerKette(beleg) && vorgaenger.IsTeilRechnung()) || vorgaenger.IsVertrag() ||
      !beleg.SupportsBelegSummen() || beleg.GetBelegArt().IstAusgehendeAnfrage() || !beleg.GetVorgang())
    return;
  const std::vector<IBeleg*> teile = GetAndereTeile(vorgaenger, beleg);
  Y_Error hinweis;
  Y_Kid_Array doppelte;
  for (ISumTabEntry* zeile : summen) {
    if (!YIsFestbetrag(*zeile)) continue;
    const bool istRundung = IsRundung(*zeile, vorgaenger);
    std::vector<const IBeleg*> andere = GetBerechnende(*zeile, teile, beleg);
    const bool istErstattet = beleg.IsGutschrift() && !andere.empty();
    if (andere.empty() && !istRundung) andere = GetBerechnendeAnstatt(*zeile, teile, beleg, vorgaenger);
    if (andere.empty()) continue;
    if (istRundung ? !LeaveRestDerRundung(*zeile, andere, beleg) : istErstattet) doppelte.AddTail(zeile->GetKid());
    else if (istRundung) TellRestDerRundung(vorgaenger, andere, beleg, hinweis);
    if (istRundung) continue;
    const Y_LStringW grund(istErstattet ? L"ERF_HINT_FESTBETRAG_SCHON_ERSTATTET" : L"ERF_HINT_FESTBETRAG_NOCH_EINMAL");
    for (const IBeleg* anderer : andere)
      hinweis.AddTailErrKey(grund, {Y_LumoHelper::GetSumTabEntryIdentification(zeile), anderer->GetBelegNummer()});
  }
  for (const Y_ID& kid : doppelte)
    if (Y_ListPos pos; summen.pFindKey(kid, pos)) summen.RemoveEntry(pos);
  YGetActiveErrorHandler().HandleHints(hinweis);
}

bool YErgaenzeRundungAnderer(Y_SumTab& summen, const IBeleg& beleg, const IBeleg& vorgaenger,
                             const Y_Kid_Set& bekannte) {
  if (IsInEinerKette(beleg)) return false;
  Y_SumTabEntryListe rundungen;
  Y_Error hinweis;
  for (const IBeleg* anderer : GetVorgaenger(beleg, vorgaenger, bekannte))
    for (const ISumTabEntry* zeile : *anderer->GetSummenDaten()) {
      const auto* const rundung = dynamic_cast<const Y_ZuAbschlagEntry*>(zeile);
      if (!rundung || summen.pFindKey(rundung->GetKid()) || rundungen.pFind(&ISumTabEntry::GetKid, rundung->GetKid()) ||
          !IsRundung(*rundung, *anderer))
        continue;
      auto kopie = Y_SumTabGpPreisAktualisierer::CreateCopy(*rundung, summen);
      const std::vector<const IBeleg*> andere = GetBerechnende(*rundung, GetAndereTeile(*anderer, beleg), beleg);
      if (!LeaveRestDerRundung(*kopie, andere, beleg) || !HatGleicheZuAbschlaege(summen, *anderer, vorgaenger, beleg))
        continue;
      rundungen.AddTail(std::move(kopie));
      TellRestDerRundung(*anderer, andere, beleg, hinweis);
    }
  YGetActiveErrorHandler().HandleHints(hinweis);
  if (rundungen.IsEmpty()) return false;
  summen.AppendZuAbschlagEntry(rundungen);
  return rundungen.IsEmpty();  // else there was no place for them
}

bool YErgaenzeRundungDesGanzen(Y_SumTab& summen, const IBeleg& beleg, const IBeleg& vorgaenger, const IBeleg& quelle) {
  if (!quelle.IsAngebot() || quelle.GetKid() == vorgaenger.GetKid() || IsNurZumTeilBestellt(quelle)) return false;
  Y_Kid_Set andere = YGetQuellen(beleg);
  andere.Remove(quelle.GetKid());
  if (!YErgaenzeRundungAnderer(summen, beleg, vorgaenger, andere)) return false;
  YGetActiveErrorHandler().HandleHint(L"ERF_HINT_RUNDUNG_DES_GANZEN", {quelle.GetBelegNummer()});  // he knows otherwise
  return true;
}

bool YEntferneRundungVon(const IBeleg& vorgaenger, const IBeleg& beleg) {
  const Y_Kid_Set andere = YGetQuellen(beleg);
  if (IsInEinerKette(beleg) || !beleg.GetVorgang() || andere.IsEmpty() || andere.Contains(vorgaenger.GetKid()))
    return false;
  bool entfernt = false;
  for (const ISumTabEntry* zeile : *vorgaenger.GetSummenDaten()) {
    const auto hatSieAuch = [&](const Y_ID& kid) {  // copies once had the line of their original
      const IBeleg* const anderer = beleg.GetVorgang()->GetBeleg(kid);
      return anderer && anderer->SupportsBelegSummen() && anderer->GetSummenDaten()->pFindKey(zeile->GetKid());
    };
    if (Y_ListPos pos; beleg.GetSummenDaten()->pFindKey(zeile->GetKid(), pos) && IsRundung(*zeile, vorgaenger) &&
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
    if (!weitere || weitere == eigene || !quelle.GetVorgang() || !IsRundung(*zeile, quelle)) continue;
    if (eigene) {
      const auto betrag =
          YJeAnsicht([&](Y_LumoAnsicht a) { return eigene->GetZuschlagBetrag(a) + weitere->GetZuschlagBetrag(a); });
      if (eigene->SetZuschlagBetragTo(betrag.Gp, betrag.Mandant)) summen.RemoveEntry(pos);
    } else {
      brutto->SetAusgleich(weitere->GetKid());
    }
  }
  brutto->RenewAusgleich();
}

void YErgaenzeNachMwstDerTeile(Y_SumTab& summen, const IBeleg& rechnung) {
  Y_Kid_Array teile;  // its deductions do not name one that billed no goods
  if (const auto* const glied = dynamic_cast<const Y_KettenBeleg*>(&rechnung))
    glied->GetVorgaengerTeilRechnungsIds(teile);
  std::vector<const Y_SumTab*> alle{rechnung.GetSummenDaten()};
  for (const Y_ID& kid : teile)
    if (const IBeleg* const teil = rechnung.GetVorgang()->GetBeleg(kid)) alle.push_back(teil->GetSummenDaten());
  if (alle.size() < 2) return;
  for (const Y_SumTab* tabelle : alle)
    for (int i = 0; i < tabelle->Anzahl(); ++i) AddNachMwst(summen, *tabelle, i);
  for (ISumTabEntry* zeile : summen)
    if (zeile->IsZuAbschlagNachMwstEntry() && !zeile->IsAbsolut()) TakeSatzAller(*zeile, summen, alle);
}
