#include "lumo/agreements/YBerechneteZeilen.h"

#include <algorithm>
#include <functional>
#include <ranges>

#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagVorMwstEntry.h"
#include "platform/core/YContains.h"

// A fixed discount has to wait for something to be taken off.
bool YIsBerechnetIn(const IBeleg& beleg, const Y_ID& zeile) {
  const ISumTabEntry* const dort = beleg.GetSummenDaten()->pFindKey(zeile);
  const auto* const vorMwst = dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(dort);
  return dort && dort->IsAktiv() && (!vorMwst || vorMwst->HasWirkung());
}

// ---- Who shares the lines of a whole

namespace Y_BerechneteZeilen {
Belege GetRechnungen(const Y_VkVorgang& vorgang, const std::vector<Y_ID>& ganze) {
  using Art = Y_AtVKBelegArt;
  Belege rechnungen;
  for (std::vector<Y_ID> neue = ganze; !neue.empty();) {
    const std::vector<Y_ID> davor = std::exchange(neue, {});
    for (const Art& art : {Art::Vertrag(), Art::Rechnung(), Art::TeilRechnung(), Art::SchlussRechnung()})
      for (const IBeleg* rechnung : YGetTeile(vorgang, art, davor)) {
        const bool istFremd = YIsInEinerKette(art) && !YContains(ganze, rechnung->GetReferenzBelegId().ToKid());
        if (istFremd || YContains(rechnungen, rechnung)) continue;  // that one has the terms of its own order
        rechnungen.push_back(rechnung);
        if (art.IstRechnung()) neue.push_back(rechnung->GetKid());
      }
  }
  return rechnungen;
}

Belege GetRechnungenMitWare(const IBeleg& auftrag) {
  using Art = Y_AtVKBelegArt;
  std::vector<Y_ID> ganze = {auftrag.GetKid()};
  if (YIsUeberHauptAuftragBerechnet(auftrag)) ganze.push_back(auftrag.GetRefHauptAuftragId().ToKid());
  Belege rechnungen;
  for (const Art& art : {Art::Vertrag(), Art::Rechnung(), Art::TeilRechnung(), Art::SchlussRechnung()})
    std::ranges::copy(YGetTeile(*auftrag.GetVorgang(), art, ganze), std::back_inserter(rechnungen));
  return rechnungen;
}

// A tender goes into quotes and into the main order, a quote into that and into orders beside it: whoever of the other
// kind has something from there shares them. Pieces that come by way of such a one bring its share along, and leave
// that of all others which it went into.
static Belege GetTeileAndererArt(const IBeleg& ganzer, const IBeleg& beleg) {
  using Art = Y_AtVKBelegArt;
  if (!ganzer.IsAngebot() && !ganzer.IsLeistungsVerzeichnis()) return {};
  const Art neben = ganzer.IsAngebot() ? Art::Auftrag() : Art::Angebot();
  const Art art = beleg.IsHauptAuftrag() ? neben : Art::HauptAuftrag();
  const auto hatStueckeVon = [](const IBeleg& a, const IBeleg& b) {
    return a.GetAusVorgaengerUebernommenePosStkZahl(b.GetKid()) > 0;
  };
  Belege teile;
  for (const IBeleg* teil : YGetTeile(*beleg.GetVorgang(), art, ganzer.GetKid())) {
    if (hatStueckeVon(*teil, beleg)) continue;
    teile = Vereine(std::move(teile), hatStueckeVon(beleg, *teil) ? GetTeile(*teil, beleg) : Belege{teil});
  }
  return teile;
}

// Who bills it shares them with all that do, or bill what was called off from it. Others share them with those of their
// kind or the other one, and a call-off also with what its main order bills itself. A contract is billed in full each
// time, and what a document was copied from is no whole of which it has a part. But a refunded invoice that is written
// anew may still charge what was not refunded.
Belege GetTeile(const IBeleg& ganzer, const IBeleg& beleg) {
  const Y_VkVorgang& vorgang = *beleg.GetVorgang();
  const Y_AtVKBelegArt art = beleg.GetBelegArt();
  std::vector<Y_ID> ganze = {ganzer.GetKid()};
  if (ganzer.IsVertrag()) return {};
  if (art.IsValidRechnung() || art.IstVertrag()) {
    if (ganzer.IsHauptAuftrag())
      for (const IBeleg* abruf : YGetTeile(vorgang, Y_AtVKBelegArt::Auftrag(), ganzer.GetKid()))
        ganze.push_back(abruf->GetKid());
    Belege rechnungen = GetRechnungen(vorgang, ganze);
    if (!YGetGutschriften(ganzer).empty()) {
      std::ranges::copy(std::views::reverse(YGetGliederVor(ganzer, Y_AtVKBelegArt::TeilRechnung())),
                        std::back_inserter(rechnungen));
      rechnungen.push_back(&ganzer);
    }
    return rechnungen;
  }
  if (ganzer.GetBelegArt() == art) return {};
  const bool rechnetMit = ganzer.IsHauptAuftrag() && !YIsUeberHauptAuftragBerechnet(beleg);
  Belege teile = rechnetMit ? GetRechnungen(vorgang, ganze) : Belege();
  std::ranges::copy(YGetTeile(vorgang, art, ganzer.GetKid()), std::back_inserter(teile));
  return Vereine(std::move(teile), GetTeileAndererArt(ganzer, beleg));
}

// What was called off shares with what else bills its main order, and an invoice that is written anew after its refund
// with what has billed the order since. Each period of a contract has its own.
const IBeleg* FindDarueber(const IBeleg& ganzer, const IBeleg& beleg) {
  if (!beleg.GetBelegArt().IsValidRechnung() && !beleg.IsVertrag()) return nullptr;
  if (!ganzer.IsRechnung() || YGetGutschriften(ganzer).empty()) return ganzer.GetRefHauptAuftrag();
  const IBeleg* const herkunft = YFindHerkunft(YGetErsteRechnung(ganzer));
  return herkunft && herkunft->IsVertrag() ? nullptr : herkunft;
}

Belege GetDaneben(const IBeleg& ganzer, const IBeleg& beleg) {
  const IBeleg* const darueber = FindDarueber(ganzer, beleg);
  if (!darueber) return {};
  std::vector<Y_ID> hoehere = {darueber->GetKid()};
  if (darueber->HasHauptAuftragRef()) hoehere.push_back(darueber->GetRefHauptAuftragId().ToKid());
  return GetRechnungen(*beleg.GetVorgang(), hoehere);
}

Belege Vereine(Belege teile, const Belege& weitere) {
  std::ranges::copy_if(weitere, std::back_inserter(teile), [&](const IBeleg* b) { return !YContains(teile, b); });
  return teile;
}

// ---- Who of them has charged one

namespace {
// A final invoice ends its own: a further one, or a partial one behind it, deducts nothing of that.
bool SindInEinerKette(const IBeleg& a, const IBeleg& b) {
  if (!YIsInEinerKette(a) || !YIsInEinerKette(b) || a.GetReferenzBelegId() != b.GetReferenzBelegId()) return false;
  const auto endetMit = [](const IBeleg& schluss, const IBeleg& glied) {
    return YContains(YGetGliederVor(schluss, Y_AtVKBelegArt::TeilRechnung()), glied.GetKid(), &IBeleg::GetKid);
  };
  return a.IsSchlussRechnung() ? endetMit(a, b) : !b.IsSchlussRechnung() || endetMit(b, a);
}

// What partial invoices have charged comes back with the final one.
const IBeleg& GetErstattbare(const IBeleg& rechnung) {
  if (rechnung.IsTeilRechnung())
    for (const IBeleg* glied : YGetKettenRechnungen(*rechnung.GetVorgang(), rechnung.GetReferenzBelegId().ToKid()))
      if (glied->IsSchlussRechnung() && SindInEinerKette(*glied, rechnung)) return *glied;
  return rechnung;
}

// The credit notes that have given back a line of an invoice, or some of it
Belege GetErstattende(const Y_ID& zeile, const IBeleg& rechnung) {
  Belege erstattende;
  std::ranges::copy_if(YGetGutschriften(GetErstattbare(rechnung)), std::back_inserter(erstattende),
                       [&](const IBeleg* gutschrift) { return YIsBerechnetIn(*gutschrift, zeile); });
  return erstattende;
}

bool IsWiederFaellig(const Y_ID& zeile, const IBeleg& rechnung) {
  const auto getBetrag = [&](const IBeleg& dort) {
    return dort.GetSummenDaten()->pFindKey(zeile)->GetZuschlagBetrag(Y_LumoAnsicht::Mandant()).Abs();
  };
  const Belege erstattende = GetErstattende(zeile, rechnung);
  return !erstattende.empty() && std::ranges::none_of(erstattende, [&](const IBeleg* gutschrift) {
    const bool nurDas = gutschrift->GetPosStkZahl() == 0 && GetErstattbare(rechnung).GetGutschreibbarePosStkZahl() > 0;
    return nurDas || getBetrag(*gutschrift) < getBetrag(rechnung);
  });
}

// Each link of a chain of invoices has what the earlier ones have charged, and deducts it: the last one counts. A line
// behind VAT stands only in the first one that has it.
Belege GetJeBerechnende(const ISumTabEntry& zeile, const Belege& teile, const IBeleg& beleg) {
  Belege berechnende;
  for (const IBeleg* teil : teile) {
    if (teil->GetKid() == beleg.GetKid() || SindInEinerKette(*teil, beleg)) continue;
    if (!zeile.IsZuAbschlagNachMwstEntry())
      std::erase_if(berechnende, [&](const IBeleg* voriger) { return SindInEinerKette(*voriger, *teil); });
    if (YIsBerechnetIn(*teil, zeile.GetKid())) berechnende.push_back(teil);
  }
  return berechnende;
}

// Most processes have none, and who looks for those of one invoice walks through all documents.
bool HatGutschriften(const IBeleg& beleg) {
  return beleg.GetVorgang()->GetStatusIterator().Find(
      [](const Y_Ref1To1Beleg& ref) { return ref.GetBelegArt().IstGutschrift(); });
}
}  // namespace

Belege GetBerechnende(const ISumTabEntry& zeile, const Belege& teile, const IBeleg& beleg) {
  Belege berechnende = GetJeBerechnende(zeile, teile, beleg);
  if (HatGutschriften(beleg))
    std::erase_if(berechnende, [&](const IBeleg* teil) { return !GetErstattende(zeile.GetKid(), *teil).empty(); });
  return berechnende;
}

Belege GetEndgueltigBerechnende(const ISumTabEntry& zeile, const Belege& teile, const IBeleg& beleg) {
  Belege berechnende = GetJeBerechnende(zeile, teile, beleg);
  if (HatGutschriften(beleg))
    std::erase_if(berechnende, [&](const IBeleg* teil) { return IsWiederFaellig(zeile.GetKid(), *teil); });
  return berechnende;
}
}  // namespace Y_BerechneteZeilen

using namespace Y_BerechneteZeilen;

bool YIsAnderswoBerechnet(const ISumTabEntry& zeile, const IBeleg& ganzer, const IBeleg& beleg) {
  return !GetBerechnende(zeile, GetTeile(ganzer, beleg), beleg).empty();
}

Belege YGetAndereBerechnende(const ISumTabEntry& zeile, const IBeleg& ganzer, const IBeleg& beleg) {
  return GetBerechnende(zeile, Vereine(GetTeile(ganzer, beleg), GetDaneben(ganzer, beleg)), beleg);
}

// ---- What was refunded

const IBeleg& YGetErsteRechnung(const IBeleg& rechnung) {
  const IBeleg *erste = &rechnung, *davor = erste;
  for (Y_Kid_Set besuchte; davor && davor->IsRechnung() && besuchte.Add(davor->GetKid()); davor = YFindHerkunft(*davor))
    erste = davor;
  if (!davor || !erste->IsRechnung() || erste->ContainsUebernommenePositionen()) return *erste;
  if (davor->IsSchlussRechnung()) return *davor;  // else the copies have the totals of its order
  const auto schluss = YGetTeile(*rechnung.GetVorgang(), Y_AtVKBelegArt::SchlussRechnung(), davor->GetKid());
  return schluss.empty() ? *erste : *schluss.front();
}

Belege YGetNeuGeschriebene(const IBeleg& erste) {
  std::vector<Y_ID> ganze = {erste.GetKid()};
  if (YIsInEinerKette(erste)) ganze.push_back(erste.GetReferenzBelegId().ToKid());
  Belege neue = GetRechnungen(*erste.GetVorgang(), ganze);
  std::erase_if(neue, [](const IBeleg* neu) { return !neu->IsRechnung() || neu->GetGutschreibbarePosStkZahl() == 0; });
  return neue;
}

bool YIsZurueckgenommen(const IBeleg& rechnung) {
  const IBeleg& erstattbare = GetErstattbare(rechnung);
  return !YGetGutschriften(erstattbare).empty() && erstattbare.GetGutschreibbarePosStkZahl() == 0 &&
         YGetNeuGeschriebene(erstattbare).empty();
}

// ---- What is still to come

// Has the order sold a piece of which that is so? Texts and summed accessories follow what has them.
static bool HatStueck(const IBeleg& auftrag, const std::function<bool(const Y_StueckStatus&)>& trifftZu) {
  return std::ranges::any_of(*auftrag.GetPositionsDaten(), [&](const IPositionEntry* position) {
    return position->SupportsPosUebernahme() && Y_PosUebAuftraege::IsGewaehlt(*position, {}) &&
           std::ranges::any_of(position->GetPosState()->GetIterator(), trifftZu);
  });
}

bool YFolgtEineRechnung(const IBeleg& auftrag) {
  return HatStueck(auftrag, [](const Y_StueckStatus& stueck) {  // a main order may still call off what it has billed
    return stueck.IsAnAuftragAusHAUebergebbar() && stueck.IsAnVertragUebergebBar();
  });
}

bool YIsGanzUnterVertrag(const IBeleg& auftrag) { return !HatStueck(auftrag, &Y_StueckStatus::IsAnVertragUebergebBar); }
