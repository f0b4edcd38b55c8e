#include "lumo/agreements/YVereinbarungenAnderer.h"

#include <algorithm>
#include <functional>

#include "lumo/agreements/YBerechneteZeilen.h"
#include "lumo/agreements/YRestDerRundung.h"
#include "lumo/agreements/YVereinbartes.h"
#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YKettenRechnung.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/settlement/YKundenRabattAngleich.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totalstable/YMwstSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YMakeString.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YAnschrift.h"
#include "platform/trade/YWaehrung.h"

namespace {
using namespace Y_Vereinbartes;

// Two orders share the line that rounds their quote if its sum was changed in between. Here it comes only once.
bool HatGeteilteRundung(const IBeleg& anderer, const IBeleg& vorgaenger, const IBeleg& beleg) {
  if (anderer.GetKid() == vorgaenger.GetKid() || vorgaenger.IsHauptAuftrag()) return false;
  return std::ranges::any_of(GetFehlende(anderer, vorgaenger, beleg), [&](const ISumTabEntry* zeile) {
    const ISumTabEntry* const dort = vorgaenger.GetSummenDaten()->pFindKey(zeile->GetKid());
    return dort && YIsRundung(*zeile, anderer) && !YIsAnderswoBerechnet(*dort, vorgaenger, beleg);
  });
}

// Has that one given up a line that came from there? One that it lacks may also have been added here, unless its own
// predecessor has it, too.
bool IsAufgegeben(const ISumTabEntry& zeile, const IBeleg& dort, const IBeleg& beleg) {
  if (!IsVereinbart(zeile)) return false;
  if (const ISumTabEntry* const dortige = dort.GetSummenDaten()->pFindKey(zeile.GetKid()))
    return !dortige->IsVerrechnet() && !IsVereinbart(*dortige) &&
           !(WartetAufWare(*dortige) && IsGleich(*dortige, zeile));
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
bool CheckKurs(const IBeleg& beleg, const IBeleg& voriger, const IBeleg& quelle) {  // true: he hears of it
  const Y_Waehrung &hier = beleg.GetGpWaehrung(), &dort = quelle.GetGpWaehrung();
  const bool istAnders = YIsSameMoney(&hier, &dort) && !hier.IsEqualTo(dort);
  if (istAnders)
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ANDERER_KURS", {voriger.GetBelegNummer(), quelle.GetBelegNummer()});
  return istAnders;
}

// What an invoice deducts was taxed as it was billed. A second rate that comes late is due of all.
bool CheckSaetze(const IBeleg& rechnung, std::initializer_list<const IBeleg*> fruehere) {
  const auto anderer =
      std::ranges::find_if(fruehere, [&](const IBeleg* beleg) { return !HatGleicheSaetze(*beleg, rechnung); });
  if (anderer != fruehere.end())
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ANDERE_MWST",
                                        {rechnung.GetBelegNummer(), (*anderer)->GetBelegNummer()});
  return anderer != fruehere.end();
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
  if (beleg.SupportsBelegZahlungsBedingungen() &&
      a.GetZahlungsDaten()->GetMaximalenSkontoProzentSatz() != b.GetZahlungsDaten()->GetMaximalenSkontoProzentSatz())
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
}  // namespace

void YCheckAndereZuAbschlaege(const Y_SumTab& summen, const IBeleg& beleg, const IBeleg& vorgaenger,
                              const Y_Kid_Set& bekannte) {
  // A chain of invoices has the terms of its order, also from the link before it.
  const IBeleg* const summenAus = YIsInEinerKette(beleg) ? beleg.GetReferenzBeleg() : &vorgaenger;
  if (!summenAus) return;
  std::vector<const IBeleg*> andere = GetVorgaenger(beleg, *summenAus, bekannte);
  std::erase_if(andere, [&](const IBeleg* anderer) {
    return HatGleicheZuAbschlaege(summen, *anderer, *summenAus, beleg) &&
           !HatGeteilteRundung(*anderer, *summenAus, beleg);
  });
  ReportAndereZuAbschlaege(*summenAus, andere);
}

Y_ID YFindLetztesStueck(const IBeleg& beleg, const IBeleg& quelle) {
  Y_ID letztes;
  if (beleg.GetSummenDaten()->GetHerkunftsBelegId() == X_Id(quelle.GetKid())) return letztes;
  for (const IPositionEntry* position : *beleg.GetPositionsDaten())
    if (position->GetVorgaengerBelegId() == quelle.GetKid())
      for (const Y_StueckStatus& stueck : position->GetPosState()->GetConstIterator())
        letztes = std::max(letztes, stueck.GetKid());
  return letztes;
}

void YCheckSpaetVereinbarteEinesAnderen(const IBeleg& beleg, const IBeleg& vorgaenger, const IBeleg& anderer,
                                        const Y_ID& letztesStueck) {
  if (&anderer == &vorgaenger || !SindVonEinerArt(anderer, vorgaenger) || !letztesStueck.IsValid()) return;
  const auto istNeu = [&](const ISumTabEntry* zeile) {  // ids grow with time
    return letztesStueck < zeile->GetKid() && IsVereinbart(*zeile);
  };
  if (std::ranges::any_of(*anderer.GetSummenDaten(), istNeu) &&
      !HatGleicheZuAbschlaege(*beleg.GetSummenDaten(), anderer, vorgaenger, beleg))
    ReportAndereZuAbschlaege(vorgaenger, {&anderer});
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

void YCheckEigeneBerechnung(const IBeleg& beleg, const IBeleg& quelle) {
  if (!(beleg.SupportsBelegSummen() && quelle.SupportsBelegSummen()) || beleg.IsTransferBeleg() ||
      quelle.IsTransferBeleg() || !YGetQuellen(beleg).Contains(quelle.GetKid()))
    return;
  Y_Error hinweis;
  AddVerschiedenes(hinweis, beleg, quelle, beleg);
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
    if (YHatKundenRabattImPreis(*anderer)) std::erase_if(rest, std::mem_fn(&ISumTabEntry::IsKundenRabattEntry));
    if (!fehlende.empty() || std::ranges::any_of(rest, bleibtVonDort)) andere.push_back(anderer);
  }
  ReportAndereZuAbschlaege(herkunft, std::ranges::any_of(feste, bleibtVonDort) ? alle : andere);
}

void YCheckVereinbartesDesVertrags(const IBeleg& rechnung, const IBeleg& summenAus, const IBeleg& vertrag) {
  if (&summenAus == &vertrag || YGetQuellen(rechnung).Contains(vertrag.GetKid())) return;
  const auto fehlt = [&](const ISumTabEntry* zeile) {
    return !zeile->IsAbsolut() ||
           !YSindNurCents(zeile->GetZuschlagBetrag(Y_LumoAnsicht::Mandant()), *vertrag.GetSummenDaten());
  };
  if (std::ranges::any_of(GetFehlende(vertrag, rechnung, rechnung), fehlt) ||
      !GetFehlendeProzente(rechnung, vertrag, rechnung).empty())
    ReportAndereZuAbschlaege(summenAus, {&vertrag});
}

// Both have them from the main order. What an earlier link has billed is only shown again.
static bool HatAbgerufeneVon(const IBeleg& rechnung, const IBeleg& abruf) {
  const auto getStuecke = [](const IBeleg& beleg) {
    std::set<Y_ID> stuecke;
    for (const IPositionEntry* position : *beleg.GetPositionsDaten())
      for (const Y_StueckStatus& stueck : position->GetPosState()->GetConstIterator())
        if (stueck.IsAusVorgUebernommen() && !stueck.IsAusTRKopiert()) stuecke.insert(stueck.GetVorgKid().ToKid());
    return stuecke;
  };
  const std::set<Y_ID> berechnete = getStuecke(rechnung);
  return std::ranges::any_of(getStuecke(abruf), [&](const Y_ID& kid) { return berechnete.contains(kid); });
}

// Where the main order does not bill it, some may have been billed beside the chain.
const IBeleg* YFindNeuenAbruf(const IBeleg& beleg, const IBeleg& quelle) {
  const IBeleg* const hauptAuftrag = YIsInEinerKette(beleg) ? beleg.GetReferenzBeleg() : nullptr;
  const IBeleg* const abruf = quelle.IsLieferschein() ? quelle.GetReferenzBeleg() : &quelle;
  if (!hauptAuftrag || !hauptAuftrag->IsHauptAuftrag() || !abruf || !abruf->IsAuftrag()) return nullptr;
  const bool istNeu =
      YIsUeberHauptAuftragBerechnet(*abruf)
          ? abruf->GetUebergebbarePosStkZahl() + abruf->GetVerworfenePosStkZahl() == abruf->GetPosStkZahl() ||
                !HatAbgerufeneVon(beleg, *abruf)
          : !YGetQuellen(beleg).Contains(abruf->GetKid());
  return istNeu ? abruf : nullptr;
}

// It came with the discounts of its main order. Somebody has struck one there, which the invoice still has.
static bool HatGestrichenes(const IBeleg& abruf, const IBeleg& hauptAuftrag, const IBeleg& rechnung) {
  if (abruf.GetSummenDaten()->GetHerkunftsBelegId() != X_Id(hauptAuftrag.GetKid())) return false;
  return std::ranges::any_of(*rechnung.GetSummenDaten(), [&](const ISumTabEntry* zeile) {
    const ISumTabEntry* const dort = abruf.GetSummenDaten()->pFindKey(zeile->GetKid());
    const bool istAelter = zeile->GetKid() < abruf.GetKid();  // ids grow with time
    return istAelter && !zeile->IsAbsolut() && IsVereinbart(*zeile) &&
           !(dort && (dort->IsVerrechnet() || IsVereinbart(*dort)));
  });
}

void YCheckVereinbartesDesAbrufs(const IBeleg& beleg, const IBeleg& abruf) {
  const IBeleg& hauptAuftrag = *beleg.GetReferenzBeleg();
  const auto istGleich = [&](const IBeleg* anderer) {  // the main order may have got or lost some since the chain began
    return HatGleicheZuAbschlaege(*anderer->GetSummenDaten(), abruf, hauptAuftrag, beleg);
  };
  if ((!istGleich(&hauptAuftrag) && !istGleich(&beleg)) || HatGestrichenes(abruf, hauptAuftrag, beleg))
    ReportAndereZuAbschlaege(hauptAuftrag, {&abruf});
  Y_Error hinweis;
  AddVerschiedenes(hinweis, hauptAuftrag, abruf, beleg);
  YGetActiveErrorHandler().HandleHints(hinweis);
}

bool YCheckSpaetVereinbarte(const Y_KettenRechnung& rechnung, const IBeleg& vorgaenger) {
  const IBeleg *const auftrag = rechnung.GetReferenzBeleg(), *const voriges = rechnung.GetVorgaengerBeleg();
  const bool hatAnderenKurs = auftrag && voriges && voriges != auftrag && CheckKurs(rechnung, *voriges, *auftrag);
  if (!auftrag || !vorgaenger.IsTeilRechnung()) return hatAnderenKurs;
  const auto gilt = [&](const ISumTabEntry& zeile) { return GiltIn(rechnung, zeile); };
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
  const bool hatAndere = !fehlende.empty() || istEineEntfallen || istNeuGerundet;
  if (hatAndere) ReportAndereZuAbschlaege(vorgaenger, {auftrag});
  return CheckSaetze(rechnung, {&vorgaenger, auftrag}) || hatAndere || hatAnderenKurs;
}

void YCheckSpaetGeaenderte(const Y_KettenRechnung& schlussRechnung, const IBeleg& teilRechnung) {
  const IBeleg* const herkunft = YFindHerkunft(schlussRechnung);
  const auto istEigene = [](const ISumTabEntry* zeile) {  // it has no security, and what is behind VAT stays there
    return !zeile->IsSicherheitsEinbEntry() && !zeile->IsZuAbschlagNachMwstEntry();
  };
  if (herkunft && std::ranges::any_of(GetFehlende(teilRechnung, schlussRechnung, schlussRechnung), istEigene))
    ReportAndereZuAbschlaege(*herkunft, {&teilRechnung});
  CheckSaetze(schlussRechnung, {&teilRechnung});
}

void YCheckProzenteDerVorigen(const IBeleg& rechnung, const IBeleg& auftrag) {
  if (!rechnung.GetVorgang() || !rechnung.IsRechnung() || !(auftrag.IsAuftrag() || auftrag.IsHauptAuftrag())) return;
  const IBeleg* vorige = nullptr;
  for (const IBeleg* const andere : YGetTeile(*rechnung.GetVorgang(), Y_AtVKBelegArt::Rechnung(), auftrag.GetKid())) {
    if (andere->GetKid() == rechnung.GetKid() ||
        andere->GetSummenDaten()->GetHerkunftsBelegId() != X_Id(auftrag.GetKid()))
      continue;
    if (andere->GetGutschreibbarePosStkZahl() > 0) vorige = andere;
    else if (const auto neue = YGetNeuGeschriebene(*andere); !neue.empty()) vorige = neue.back();  // after a refund
  }
  if (!vorige) return;
  Zeilen neue = GetZeilen(auftrag,
                          [&](const ISumTabEntry& zeile) {
                            return !zeile.IsAbsolut() && IsVereinbart(zeile) &&
                                   rechnung.GetSummenDaten()->pFindKey(zeile.GetKid());
                          }),
         bisherige = GetZeilen(*vorige, [](const ISumTabEntry& zeile) { return !zeile.IsAbsolut(); });
  StreicheGemeinsame(neue, bisherige, rechnung);
  const auto entfaellt = [&](const ISumTabEntry* zeile) { return IsAufgegeben(*zeile, auftrag, rechnung); };
  if (!neue.empty() || std::ranges::any_of(bisherige, entfaellt))
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_PROZENTE_DER_VORIGEN",
                                        {vorige->GetBelegNummer(), auftrag.GetBelegNummer()});
}

void YCheckNeuVereinbarte(const IBeleg& beleg, const IBeleg& vorgaenger, const IBeleg* erstattete) {
  // A later link of a chain is compared with the ones before it.
  if (beleg.IsAbschlagsZahlung() || !YGetGliederVor(beleg, Y_AtVKBelegArt::TeilRechnung()).empty() ||
      beleg.IsGutschrift() || beleg.IsTransferBeleg() || !beleg.SupportsBelegSummen())
    return;
  Zeilen fehlende = GetZeilen(vorgaenger, [&](const ISumTabEntry& zeile) { return GiltIn(beleg, zeile); }),
         eigene = GetZeilen(beleg);
  StreicheGemeinsame(fehlende, eigene, beleg);
  const auto hatteAnderer = [&](const ISumTabEntry& zeile) {
    return erstattete && zeile.GetKid() < erstattete->GetKid() &&
           (YIsRundung(zeile, vorgaenger) || !beleg.GetSummenDaten()->pFindKey(zeile.GetKid()));
  };
  std::erase_if(fehlende, [&](const ISumTabEntry* zeile) {
    return zeile->IsAbsolut() &&
           (YSindNurCents(zeile->GetZuschlagBetrag(Y_LumoAnsicht::Mandant()), *vorgaenger.GetSummenDaten()) ||
            hatteAnderer(*zeile) ||
            (beleg.IsVertrag() && YIsRundung(*zeile, vorgaenger)) ||  // the invoices beside it have that
            (beleg.IsRechnung() && YFolgtEineRechnung(vorgaenger)));  // or the next one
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
