#include "lumo/agreements/YVergebeneFestbetraege.h"

#include <algorithm>

#include "lumo/agreements/YBerechneteZeilen.h"
#include "lumo/agreements/YRestDerRundung.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totalstable/YBruttoSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagVorMwstEntry.h"
#include "platform/core/YErrorHandler.h"

using namespace Y_BerechneteZeilen;

namespace {
constexpr Y_LumoAnsicht s_mandant = Y_LumoAnsicht::Mandant();

// A document beside the others that are made from the same whole
class Vergleich {
 public:
  Vergleich(const IBeleg& ganzer, const IBeleg& beleg)
      : m_ganzer(ganzer),
        m_beleg(beleg),
        m_teile(GetTeile(ganzer, beleg)),
        m_alle(Vereine(m_teile, GetDaneben(ganzer, beleg))),
        m_jedesMal(beleg.IsVertrag() && !YIsGanzUnterVertrag(ganzer)),
        m_storniert(beleg.GetBelegArt().IsValidRechnung() && !ganzer.IsAbschlagsZahlung() &&
                    ganzer.GetPosStkZahl() > 0 && ganzer.GetVerworfenePosStkZahl() == ganzer.GetPosStkZahl()) {}

  bool Bleibt(ISumTabEntry& festbetrag) {  // false: others have charged or refunded all of it
    return YIsRundung(festbetrag, m_ganzer) ? BleibtRundung(festbetrag) : BleibtAnderer(festbetrag);
  }
  void Report() const { YGetActiveErrorHandler().HandleHints(m_hinweis); }

 private:
  bool BleibtRundung(ISumTabEntry& rundung) {
    if (!YLeaveRestDerRundung(rundung, m_ganzer, m_beleg, m_hinweis)) return false;
    Add(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL", rundung, YGetDoppeltRundende(rundung, m_ganzer, m_beleg));
    return true;
  }

  bool BleibtAnderer(const ISumTabEntry& zeile) {
    Belege andere = GetEndgueltigBerechnende(zeile, m_alle, m_beleg);
    if (m_beleg.IsGutschrift() && !andere.empty()) {
      Add(L"ERF_HINT_FESTBETRAG_SCHON_ERSTATTET", zeile, andere);
      return false;
    }
    if (andere.empty()) andere = GetBerechnendeAnstatt(zeile);
    if (m_jedesMal && andere.empty()) Add(L"ERF_HINT_FESTBETRAG_JEDES_MAL", zeile, {&m_ganzer});
    if (m_storniert && zeile.GetZuschlagBetrag(s_mandant) > Y_Currency())
      Add(L"ERF_HINT_FESTBETRAG_TROTZ_STORNO", zeile, {&m_ganzer});
    Add(L"ERF_HINT_FESTBETRAG_NOCH_EINMAL", zeile, andere);
    return true;
  }

  // Who deletes the freight of an order and types it anew has another line there: an earlier invoice may still charge
  // the old one, as it may charge one that was typed only there. One with the totals of another order charges the
  // freight of that.
  Belege GetBerechnendeAnstatt(const ISumTabEntry& zeile) const {
    Belege berechnende;
    for (const IBeleg* teil : m_teile) {
      const X_Id& herkunft = teil->GetSummenDaten()->GetHerkunftsBelegId();
      if (!herkunft.IsNull() && herkunft != X_Id(m_ganzer.GetKid())) continue;
      for (const ISumTabEntry* alte : *teil->GetSummenDaten())
        if (YIsFestbetrag(*alte) && alte->ClassName() == zeile.ClassName() &&
            alte->GetKurzBez() == zeile.GetKurzBez() && !m_ganzer.GetSummenDaten()->pFindKey(alte->GetKid()) &&
            !YIsRundung(*alte, *teil))
          berechnende = Vereine(std::move(berechnende), GetBerechnende(*alte, m_teile, m_beleg));
    }
    return berechnende;
  }

  // The last one says it for all.
  void Add(const Y_LStringW& hinweis, const ISumTabEntry& zeile, const Belege& belege) {
    if (belege.empty()) return;
    m_hinweis.AddTailErrKey(hinweis,
                            {Y_LumoHelper::GetSumTabEntryIdentification(&zeile), belege.back()->GetBelegNummer()});
  }

  const IBeleg &m_ganzer, &m_beleg;
  const Belege m_teile, m_alle;  // that share its fixed amounts, and also those that bill what stands above it
  const bool m_jedesMal, m_storniert;
  Y_Error m_hinweis;
};

// A link of a chain shows the goods of those before it, too. A host may add them last.
bool FehltBerechneteWare(const IBeleg& beleg) {
  if (!YIsInEinerKette(beleg)) return false;
  const std::vector<IBeleg*> davor = YGetGliederVor(beleg, Y_AtVKBelegArt::TeilRechnung());
  return !davor.empty() && beleg.GetBelegPositionsSumme(s_mandant) < davor.front()->GetBelegPositionsSumme(s_mandant);
}
}  // namespace

void YCheckVergebeneFestbetraege(Y_SumTab& summen, const IBeleg& beleg, const IBeleg& vorgaenger) {
  // A link deducts what the one before it has charged. What found no goods there may be charged elsewhere by now.
  const IBeleg* const voriges = YIsInEinerKette(beleg) && vorgaenger.IsTeilRechnung() ? &vorgaenger : nullptr;
  const IBeleg* const ganzer = voriges ? beleg.GetReferenzBeleg() : &vorgaenger;
  if (beleg.IsAbschlagsZahlung() || !ganzer || ganzer->IsVertrag() || !beleg.SupportsBelegSummen() ||
      beleg.GetBelegArt().IstAusgehendeAnfrage() || !beleg.GetVorgang())
    return;
  std::vector<ISumTabEntry*> feste;
  std::ranges::copy_if(summen, std::back_inserter(feste), [&](const ISumTabEntry* zeile) {
    const bool istFrei = zeile->GetZuschlagBetrag(s_mandant).IsZero();  // delivery, say
    return YIsFestbetrag(*zeile) && !(istFrei && !YIsRundung(*zeile, *ganzer)) &&
           !(voriges && YIsBerechnetIn(*voriges, zeile->GetKid()));
  });
  if (feste.empty()) return;  // without reading any other document
  Vergleich vergleich(*ganzer, beleg);
  Y_Kid_Array entfallende;
  for (ISumTabEntry* zeile : feste)
    if (!vergleich.Bleibt(*zeile)) entfallende.AddTail(zeile->GetKid());
  for (const Y_ID& kid : entfallende)
    if (Y_ListPos pos; summen.pFindKey(kid, pos)) summen.RemoveEntry(pos);
  if (Y_BruttoSummenEntry* const brutto = entfallende.IsEmpty() ? nullptr : summen.FindBruttoSummenEntry())
    brutto->ForgetEntferntenAusgleich();  // a sum that is typed here now is no share of the whole one
  vergleich.Report();
}

bool YIsDurchAbschlaegeNegativ(const IBeleg& beleg) {
  const Y_Currency ware = beleg.SupportsBelegSummen() ? beleg.GetBelegPositionsSumme(s_mandant) : Y_Currency(), null;
  if (ware <= null || beleg.GetBelegSumme(s_mandant) >= null) return false;
  Y_Currency abschlaege;
  for (const ISumTabEntry* zeile : *beleg.GetSummenDaten())
    if (YIsFestbetrag(*zeile) && zeile->IsAktiv() && zeile->GetZuschlagBetrag(s_mandant) < null)
      abschlaege += zeile->GetZuschlagBetrag(s_mandant);
  return ware + abschlaege < null && !YFehltAbzug(beleg) && !FehltBerechneteWare(beleg);
}

void YCheckAbschlaegeUeberWare(const IBeleg& beleg) {
  if (YIsDurchAbschlaegeNegativ(beleg))
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ABSCHLAEGE_UEBER_WARE", {beleg.GetBelegNummer()});
}

bool YBerechnetFestbetraegeWeiter(const IBeleg& beleg) {
  const IBeleg* const ganzer = YFindHerkunft(beleg);
  return ganzer && std::ranges::any_of(*ganzer->GetSummenDaten(), [&](const ISumTabEntry* zeile) {
           return YIsFestbetrag(*zeile) && YIsBerechnetIn(beleg, zeile->GetKid()) && !YIsRundung(*zeile, *ganzer);
         });
}
