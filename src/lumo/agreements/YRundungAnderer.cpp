#include "lumo/agreements/YRundungAnderer.h"

#include <algorithm>

#include "lumo/agreements/YGeltungsbereich.h"
#include "lumo/agreements/YRestDerRundung.h"
#include "lumo/agreements/YVereinbartes.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totals/YSumTabGpPreisAktualisierer.h"
#include "lumo/totalstable/YBruttoSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"
#include "platform/core/YErrorHandler.h"

using namespace Y_Vereinbartes;

// A percentage that its order takes off what was made round is taken off after it here, too.
static void PutVorFolgendeProzente(Y_SumTab& summen, const Y_ID& rundung, const Y_SumTab& dort) {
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

bool YErgaenzeRundungAnderer(Y_SumTab& summen, const IBeleg& beleg, const IBeleg& vorgaenger,
                             const Y_Kid_Set& bekannte) {
  if (YIsInEinerKette(beleg)) return false;
  Y_SumTabEntryListe rundungen;
  std::vector<std::pair<Y_ID, const IBeleg*>> herkunft;
  Y_Error hinweis;
  for (const IBeleg* anderer : YGetQuellenWie(beleg, vorgaenger, bekannte))
    for (const ISumTabEntry* zeile : *anderer->GetSummenDaten()) {
      const auto* const rundung = dynamic_cast<const Y_ZuAbschlagEntry*>(zeile);
      if (!rundung || summen.pFindKey(rundung->GetKid()) || rundungen.pFind(&ISumTabEntry::GetKid, rundung->GetKid()) ||
          !YIsRundung(*rundung, *anderer))
        continue;
      auto kopie = Y_SumTabGpPreisAktualisierer::CreateCopy(*rundung, summen);
      if (YHatGleicheZuAbschlaege(summen, *anderer, vorgaenger, beleg, true) &&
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
  Y_BruttoSummenEntry* const brutto = summen.FindBruttoSummenEntry();
  if (YIsInEinerKette(beleg) || YIsNurZumTeilBestellt(quelle) || !brutto ||
      quelle.GetSummenDaten()->pFindKey(brutto->GetNeueAusgleichId()))
    return false;  // or the user has removed it here
  Y_Kid_Set andere = YGetQuellen(beleg);
  andere.Remove(quelle.GetKid());
  // A line of its own has made this part round, or made up for the VAT of another part that is gone. Where all of the
  // whole is here, and nothing else, the sum of that takes its place.
  const ISumTabEntry* const eigene = brutto->GetRefZuAbschlagEntry();
  const int alle = quelle.GetPosStkZahl();
  const bool entfaellt = eigene && andere.IsEmpty() && beleg.GetPosStkZahl() == alle &&
                         beleg.GetAusVorgaengerUebernommenePosStkZahl(quelle.GetKid()) == alle;
  if (entfaellt) brutto->SetAusgleich({});
  if (!YErgaenzeRundungAnderer(summen, beleg, vorgaenger, andere)) {
    if (entfaellt) brutto->SetAusgleich(eigene->GetKid());
    return false;
  }
  if (Y_ListPos pos; entfaellt && summen.pFindKey(eigene->GetKid(), pos)) summen.RemoveEntry(pos);
  if (quelle.IsAngebot() || entfaellt)  // he may have heard otherwise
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
