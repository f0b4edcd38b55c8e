#include "lumo/documents/YVergebeneFestbetraege.h"

#include <set>

#include "lumo/documents/YKettenBeleg.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/totalstable/YBruttoSummenEntry.h"
#include "lumo/totalstable/YGewaehrleistungsEinbEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"
#include "platform/trade/YAtGutschriftsStatus.h"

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

bool IsAnderswoBerechnet(const ISumTabEntry& zeile, const IBeleg& ganzer, const IBeleg& beleg) {
  return std::ranges::any_of(GetAndereTeile(ganzer, beleg),
                             [&](const IBeleg* teil) { return IsVergeben(*teil, beleg, zeile.GetKid()); });
}

const Y_ZuAbschlagEntry* FindRundung(const Y_SumTab& summen) {
  const Y_BruttoSummenEntry* const brutto = summen.FindBruttoSummenEntry();
  return brutto ? brutto->GetRefZuAbschlagEntry() : nullptr;
}

// What rounds a sum is its own.
std::vector<const ISumTabEntry*> GetVereinbarte(const IBeleg& beleg, bool mitKundenRabatten) {
  std::vector<const ISumTabEntry*> alle;
  const Y_SumTab& summen = *beleg.GetSummenDaten();
  const ISumTabEntry* const rundung = FindRundung(summen);
  for (const ISumTabEntry* zeile : summen) {
    const auto* const vorMwst = dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(zeile);
    const bool gilt = vorMwst ? vorMwst->HasWirkung() : zeile->IsZuAbschlagNachMwstEntry();
    if (gilt && zeile != rundung && zeile->IsAktiv() && (mitKundenRabatten || !zeile->IsKundenRabattEntry()))
      alle.push_back(zeile);
  }
  return alle;
}

// A percentage holds for the positions of both; a fixed amount of the one does not stand for that of the other. What
// was called off has the terms of its main order, and may have more.
bool HatGleicheZuAbschlaege(const IBeleg& anderer, const IBeleg& vorgaenger, const IBeleg& beleg) {
  // Those that have gone into the prices of one are taken care of there, and those of the other beside them.
  const bool mitKundenRabatten = !vorgaenger.GetSummenDaten()->ContainsVerrechneteKundenRabatte() &&
                                 !anderer.GetSummenDaten()->ContainsVerrechneteKundenRabatte();
  const std::vector<const ISumTabEntry*> vereinbarte = GetVereinbarte(vorgaenger, mitKundenRabatten);
  const bool istAbruf = vorgaenger.IsHauptAuftrag();
  std::multiset<std::pair<Y_LStringW, double>> hier, dort;
  const auto sammle = [](const ISumTabEntry& zeile, auto& prozente) {
    if (!zeile.IsAbsolut()) prozente.emplace(zeile.ClassName(), zeile.GetZuschlagPrz().GetValue());
  };
  for (const ISumTabEntry* zeile : vereinbarte) sammle(*zeile, hier);
  for (const ISumTabEntry* zeile : GetVereinbarte(anderer, mitKundenRabatten)) {
    sammle(*zeile, dort);
    const bool istDerselbe = istAbruf && std::ranges::count(vereinbarte, zeile->GetKid(), &ISumTabEntry::GetKid);
    if (zeile->IsAbsolut() && !istDerselbe && !IsAnderswoBerechnet(*zeile, anderer, beleg)) return false;
  }
  return istAbruf ? std::ranges::includes(hier, dort) : hier == dort;
}

// One of the same kind as that whose totals the document has; null: the id is that one's, say
const IBeleg* FindAnderen(const Y_ID& kid, const IBeleg& vorgaenger, const IBeleg& beleg) {
  const IBeleg* const anderer = kid == vorgaenger.GetKid() ? nullptr : beleg.GetVorgang()->GetBeleg(kid);
  const bool passt = anderer && anderer->GetBelegArt() == vorgaenger.GetBelegArt() && anderer->SupportsBelegSummen();
  return passt ? anderer : nullptr;
}

void ReportAndereZuAbschlaege(const IBeleg& beleg, const IBeleg& vorgaenger, const std::vector<const IBeleg*>& andere) {
  Y_Error hinweis;
  for (const IBeleg* anderer : andere)
    if (!HatGleicheZuAbschlaege(*anderer, vorgaenger, beleg))
      hinweis.AddTailErrKey(L"ERF_HINT_ANDERE_ZUABSCHLAEGE", {vorgaenger.GetBelegNummer(), anderer->GetBelegNummer()});
  YGetActiveErrorHandler().HandleHints(hinweis);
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
  summen.IsValid(naechste) ? summen.InsertBefore(naechste, std::move(kopie)) : summen.AppendEntry(std::move(kopie));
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
  const double ergibt = bezug.ToDouble() * zeile.GetZuschlagPrz().GetValue() / 100;
  gleich &= std::abs(ergibt - betrag.ToDouble()) < 0.01 * double(alle.size());  // but for their roundings
  if (gleich || bezug.IsZero()) return;
  if (!zeile.SetZuschlagProzentTo(Y_Prozent(100 * betrag.ToDouble() / bezug.ToDouble())))
    zeile.SetZuschlagProzentTo(Y_Prozent(0));  // a retention of what only gave a discount
}
}  // namespace

void YCheckAndereZuAbschlaege(const IBeleg& beleg, const IBeleg& vorgaenger, const Y_Kid_Set& bekannte) {
  if (IsInEinerKette(beleg) || !beleg.GetVorgang()) return;
  std::vector<const IBeleg*> andere;
  for (const Y_ID& kid : beleg.GetVorgaengerBelegIds())
    if (const IBeleg* const anderer = bekannte.Contains(kid) ? nullptr : FindAnderen(kid, vorgaenger, beleg))
      andere.push_back(anderer);
  ReportAndereZuAbschlaege(beleg, vorgaenger, andere);
}

const IBeleg* YFindNeuenAbruf(const IBeleg& beleg, const IBeleg& quelle) {
  const IBeleg* const hauptAuftrag = IsInEinerKette(beleg) ? beleg.GetReferenzBeleg() : nullptr;
  const IBeleg* const abruf = quelle.IsLieferschein() ? quelle.GetReferenzBeleg() : &quelle;
  const bool istNeu = hauptAuftrag && hauptAuftrag->IsHauptAuftrag() && abruf && abruf->IsAuftrag() &&
                      abruf->GetUebergebbarePosStkZahl() == abruf->GetPosStkZahl();
  return istNeu ? abruf : nullptr;
}

void YCheckZuAbschlaegeDesAbrufs(const IBeleg& beleg, const IBeleg& abruf) {
  ReportAndereZuAbschlaege(beleg, *beleg.GetReferenzBeleg(), {&abruf});
}

void YCheckVergebeneFestbetraege(Y_SumTab& summen, const IBeleg& beleg, const IBeleg& vorgaenger) {
  if (beleg.IsAbschlagsZahlung() || (IsInEinerKette(beleg) && vorgaenger.IsTeilRechnung()) || vorgaenger.IsVertrag() ||
      !beleg.SupportsBelegSummen() || beleg.GetBelegArt().IstAusgehendeAnfrage() || !beleg.GetVorgang())
    return;
  const Y_LStringW grund(beleg.IsGutschrift() ? L"ERF_HINT_FESTBETRAG_SCHON_ERSTATTET"
                                              : L"ERF_HINT_FESTBETRAG_NOCH_EINMAL");
  const ISumTabEntry* const rundung = FindRundung(summen);
  Y_Error hinweis;
  for (const IBeleg* anderer : GetAndereTeile(vorgaenger, beleg)) {
    Y_Kid_Array doppelte;
    for (const ISumTabEntry* zeile : summen) {
      const Y_ID& kid = zeile->GetKid();
      if (!YIsFestbetrag(*zeile) || !IsVergeben(*anderer, beleg, kid)) continue;
      if (beleg.IsGutschrift() || zeile == rundung) doppelte.AddTail(kid);
      if (zeile != rundung)
        hinweis.AddTailErrKey(grund, {Y_LumoHelper::GetSumTabEntryIdentification(zeile), anderer->GetBelegNummer()});
    }
    for (const Y_ID& kid : doppelte)
      if (Y_ListPos pos; summen.pFindKey(kid, pos)) summen.RemoveEntry(pos);
  }
  YGetActiveErrorHandler().HandleHints(hinweis);
}

bool YErgaenzeRundungAnderer(Y_SumTab& summen, const IBeleg& beleg, const IBeleg& vorgaenger,
                             const Y_Kid_Set& bekannte) {
  if (IsInEinerKette(beleg) || !beleg.GetVorgang()) return false;
  bool ergaenzt = false;
  for (const Y_ID& kid : beleg.GetVorgaengerBelegIds()) {
    if (bekannte.Contains(kid)) continue;
    const bool istVorgaenger = kid == vorgaenger.GetKid();  // whose pieces may have gone back meanwhile
    const IBeleg* const anderer = istVorgaenger ? &vorgaenger : FindAnderen(kid, vorgaenger, beleg);
    const Y_ZuAbschlagEntry* const rundung = anderer ? FindRundung(*anderer->GetSummenDaten()) : nullptr;
    if (!rundung || summen.pFindKey(rundung->GetKid()) || IsAnderswoBerechnet(*rundung, *anderer, beleg) ||
        !(istVorgaenger || HatGleicheZuAbschlaege(*anderer, vorgaenger, beleg)))
      continue;
    auto kopie = std::make_unique<Y_ZuAbschlagEntry>(*rundung);
    kopie->SetSumTab(&summen);
    if (!beleg.GetGpWaehrung().IsEqualTo(anderer->GetGpWaehrung())) kopie->RecalcGpPreis();
    ergaenzt |= summen.AppendEntry(std::move(kopie));
  }
  return ergaenzt;
}

bool YEntferneRundungVon(const IBeleg& vorgaenger, const IBeleg& beleg) {
  const Y_Kid_Set& andere = beleg.GetVorgaengerBelegIds();
  if (IsInEinerKette(beleg) || andere.IsEmpty() || andere.Contains(vorgaenger.GetKid())) return false;
  const Y_ZuAbschlagEntry* const rundung = FindRundung(*vorgaenger.GetSummenDaten());
  Y_ListPos pos;
  return rundung && beleg.GetSummenDaten()->pFindKey(rundung->GetKid(), pos) &&
         beleg.GetSummenDaten()->RemoveEntry(pos);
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
