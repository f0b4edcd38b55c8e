#include "lumo/agreements/YNachMwstDerTeile.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totalstable/YBruttoSummenEntry.h"
#include "lumo/totalstable/YGewaehrleistungsEinbEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/trade/YWaehrung.h"

namespace {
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

void YErgaenzeNachMwstDerTeile(Y_SumTab& summen, const IBeleg& rechnung) {
  std::vector<const Y_SumTab*> alle{rechnung.GetSummenDaten()};
  for (const IBeleg* teil : YGetGliederVor(rechnung, Y_AtVKBelegArt::TeilRechnung()))
    alle.push_back(teil->GetSummenDaten());  // the deductions do not name one that billed no goods
  if (alle.size() < 2) return;
  for (const Y_SumTab* tabelle : alle)
    for (int i = 0; i < tabelle->Anzahl(); ++i) AddNachMwst(summen, *tabelle, i);
  for (ISumTabEntry* zeile : summen)
    if (zeile->IsZuAbschlagNachMwstEntry() && !zeile->IsAbsolut()) TakeSatzAller(*zeile, summen, alle);
}
