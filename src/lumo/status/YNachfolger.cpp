/*
 * Finds how the documents of a process follow from one another: the successors of a document, its
 * sources, and the invoices before it in a chain. Searches for successors run over the status
 * references of the process and fetch a document only when its reference fits. A named predecessor
 * is not always a source, so for some kinds the taken pieces decide. Further down the same
 * question is answered for positions and single pieces, and Y_HerkunftsIndex answers it for lines
 * once Add has filled it.
 */
#include "lumo/status/YNachfolger.h"

#include <unordered_map>

#include "lumo/documents/IBeleg.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/status/YStueckIndex.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/core/YContains.h"

namespace {
// The result keeps the order of the references and holds no null, as a reference that yields no
// document is skipped.
std::vector<IBeleg*> Lies(const Y_VkVorgang& vorgang, auto auswahl) {
  std::vector<IBeleg*> belege;
  for (Y_Ref1To1Beleg* ref : vorgang.GetStatusIterator())
    if (auswahl(*ref))
      if (IBeleg* beleg = ref->GetObj(&vorgang)) belege.push_back(beleg);
  return belege;
}

// An order names its main order, a main order the tender, and a credit note an invoice, also when it has no piece from
// there.
bool NenntAuchAndere(const IBeleg& beleg) {
  return beleg.IsAuftrag() || beleg.IsHauptAuftrag() || beleg.IsGutschrift();
}
// For other kinds this is false without a count, so being named is enough for them.
bool IsNurGenannt(const Y_ID& vorgaenger, const IBeleg& beleg) {
  return NenntAuchAndere(beleg) && beleg.GetAusVorgaengerUebernommenePosStkZahl(vorgaenger) == 0;
}
}  // namespace

Y_Ref1To1Beleg* YFindRef(const Y_VkVorgang& vorgang, const Y_ID& kid) {
  return vorgang.GetStatusIterator().Find([&](const Y_Ref1To1Beleg& ref) { return ref.GetKid() == kid; });
}

std::vector<IBeleg*> YGetBelege(const Y_VkVorgang& vorgang, const Y_AtVKBelegArt& art, const X_Id& vorgaenger) {
  return Lies(vorgang, [&](Y_Ref1To1Beleg& ref) {
    // The kind is compared first, which spares the predecessor test for the rest. A null
    // predecessor means no restriction.
    return ref.GetBelegArt() == art &&
           (vorgaenger.IsNull() || ref.IsBelegMyVorgaengerBeleg(vorgaenger.ToKid(), &vorgang));
  });
}

std::vector<IBeleg*> YGetKettenRechnungen(const Y_VkVorgang& vorgang, const Y_ID& auftrag) {
  return Lies(vorgang, [&](Y_Ref1To1Beleg& ref) {
    // Either link is enough: a later invoice of the chain may have the one before it as
    // predecessor and the order only as its reference.
    return YIsKettenRechnung(ref.GetBelegArt()) &&
           (ref.IsBelegMyRefBeleg(auftrag, &vorgang) || ref.IsBelegMyVorgaengerBeleg(auftrag, &vorgang));
  });
}

// Works in two steps: the references give the candidates, then those that merely name the given
// documents are dropped. An order that names main order H but took no piece from it is no part of
// H, unless its sums come from H. If it took a piece from another document in the list, it stays.
std::vector<IBeleg*> YGetTeile(const Y_VkVorgang& vorgang, const Y_AtVKBelegArt& art, std::span<const Y_ID> ganze) {
  std::vector<IBeleg*> teile = Lies(vorgang, [&](Y_Ref1To1Beleg& ref) {
    if (ref.GetBelegArt() != art) return false;
    const Y_Kid_Set vorgaenger = ref.GetVorgaengerIds(&vorgang);
    return std::ranges::any_of(
        ganze, [&](const Y_ID& ganzer) { return vorgaenger.Contains(ganzer) || ref.HasSummenAus(ganzer); });
  });
  if (art.IstGutschrift()) return teile;  // it may refund an amount by hand
  std::erase_if(teile, [&](const IBeleg* teil) {
    return std::ranges::all_of(ganze, [&](const Y_ID& ganzer) {
      return IsNurGenannt(ganzer, *teil) && teil->GetSummenDaten()->GetHerkunftsBelegId() != X_Id(ganzer);
    });
  });
  return teile;
}

Y_Kid_Set YGetQuellen(const IBeleg& beleg) {
  // For most kinds the named predecessors are the answer. Otherwise they are only candidates: a
  // credit note that names two invoices but has pieces from one gets just that one.
  Y_Kid_Set quellen = beleg.GetVorgaengerBelegIds();
  if (NenntAuchAndere(beleg)) {  // in one walk: it may come from hundreds
    const Y_Kid_Set genannte = std::exchange(quellen, {});
    for (const IPositionEntry* position : *beleg.GetPositionsDaten())
      if (position->IsAusVorgBelegUebernommen() && position->GetAusVorgaengerUebernommeneStkZahl() > 0 &&
          genannte.Contains(position->GetVorgaengerBelegId()))
        quellen.Add(position->GetVorgaengerBelegId());
  }
  const auto referenz = beleg.IsRechnung() ? beleg.GetShortReferenzBelegRef() : nullptr;
  const auto istKopie = [](const IPositionEntry* zeile) { return !zeile->IsAusVorgBelegUebernommen(); };
  // Lines copied from a contract do not name it as predecessor, so the contract is added through
  // the invoice's reference, and only if there is a line without predecessor.
  if (referenz && referenz->GetBelegArt().IstVertrag() && std::ranges::any_of(*beleg.GetPositionsDaten(), istKopie))
    quellen.Add(referenz->GetKid());
  return quellen;
}

bool YIsAusVertragKopiert(const IPositionEntry& position, const IBeleg& vertrag) {
  // A copy keeps the id of the contract's line, which is the only trace of its origin.
  return vertrag.IsVertrag() && !position.IsAusVorgBelegUebernommen() &&
         vertrag.GetPositionsDaten()->pFindPosition(position.GetKid());
}

std::vector<IBeleg*> YGetGutschriften(const IBeleg& rechnung) {
  return YGetTeile(*rechnung.GetVorgang(), Y_AtVKBelegArt::Gutschrift(), rechnung.GetKid());
}

IBeleg* YFindHerkunft(const IBeleg& beleg) {
  const X_Id& herkunft = beleg.GetSummenDaten()->GetHerkunftsBelegId();
  // Null if no origin is named or the document belongs to no process.
  return herkunft.IsNull() || !beleg.GetVorgang() ? nullptr : beleg.GetVorgang()->GetBeleg(herkunft.ToKid());
}

// Down payments are links of a chain, too, but they do not count as its invoices in
// YIsKettenRechnung.
bool YIsInEinerKette(const Y_AtVKBelegArt& art) { return art.IstAbZahlung() || YIsKettenRechnung(art); }
bool YIsInEinerKette(const IBeleg& beleg) { return YIsInEinerKette(beleg.GetBelegArt()); }
bool YIsKettenRechnung(const Y_AtVKBelegArt& art) { return art.IstTeilRechnung() || art.IstSchlussRechnung(); }
bool YIsKettenRechnung(const IBeleg& beleg) { return YIsKettenRechnung(beleg.GetBelegArt()); }

// Returns the links nearest first and stops at the first that is missing, damaged or of another
// kind. For a final invoice after partial invoices T1, T2 and T3 that is T3, T2, T1; if T2 is
// damaged, only T3.
std::vector<IBeleg*> YGetGliederVor(const IBeleg& beleg, const Y_AtVKBelegArt& art) {
  std::vector<IBeleg*> glieder;
  if (const auto davor = beleg.GetShortVorgaengerBelegRef(); !davor || davor->GetBelegArt() != art) return glieder;
  const Y_VkVorgang* const vorgang = beleg.GetVorgang();
  std::unordered_map<Y_ID, Y_Ref1To1Beleg*> andere;  // a chain may have hundreds of links
  for (Y_Ref1To1Beleg* ref : vorgang->GetStatusIterator()) andere.emplace(ref->GetKid(), ref);
  // Each document can be taken from the map once. With the starting one removed as well, a circle
  // ends the walk instead of repeating it.
  andere.erase(beleg.GetKid());
  for (const IBeleg* letztes = &beleg;; letztes = glieder.back()) {
    const auto ref = andere.extract(letztes->GetVorgaengerBelegId().ToKid());  // a damaged process may name a circle
    const bool istGlied = ref && ref.mapped()->GetBelegArt() == art;           // one of another kind need not be read
    IBeleg* const davor = istGlied ? ref.mapped()->GetObj(vorgang) : nullptr;
    if (!davor || !YIsIntakt(*davor, NoError())) return glieder;
    glieder.push_back(davor);
  }
}

bool YFehltAbzug(const IBeleg& beleg) {
  if (!YIsKettenRechnung(beleg)) return false;
  const Y_Kid_Set abgezogene = beleg.GetSummenDaten()->GetAbgezogene();
  // Each earlier partial invoice with an amount must be among the deducted ones. Of T1 with 0 and
  // T2 with 100, only T2 has to be there. Links before a damaged one are not reached and so not
  // checked.
  return std::ranges::any_of(YGetGliederVor(beleg, Y_AtVKBelegArt::TeilRechnung()), [&](const IBeleg* glied) {
    const bool istLeer = glied->GetBelegBruttoSumme(Y_LumoAnsicht::Mandant()).IsZero();  // and gets no line
    return !istLeer && !abgezogene.Contains(glied->GetKid());
  });
}

bool YIsUeberHauptAuftragBerechnet(const IBeleg& beleg) {
  return beleg.IsAuftrag() && beleg.HasHauptAuftragRef() && beleg.GetVorgang()->GetAbrechnungsArt().IstSingleGp();
}

bool YIsFromTwin(const Y_ID& vorgaengerBeleg, const Y_AtVKBelegArt& vorgaengerArt, const IBeleg& quelle) {
  // A document is no twin of itself. Offers, delivery notes and production orders count whatever
  // the source is, while an order needs a source that is an order or a main order.
  return vorgaengerBeleg != quelle.GetKid() &&
         (vorgaengerArt == quelle.GetBelegArt() || vorgaengerArt.IstAngebot() || vorgaengerArt.IstLieferschein() ||
          vorgaengerArt.IstBetriebsAuftrag() || (vorgaengerArt.IstAuftrag() && quelle.IsHauptAuftrag()));
}

bool YIsBestellt(const IPositionEntry& position) {
  const Y_AtVKBelegArt art = position.GetVorgaengerBelegArt();
  return position.IsAusVorgBelegUebernommen() && !art.IstBetriebsAuftrag() && !art.IstAngebot();
}

bool YIsZusatz(const IPositionEntry& position, const Y_StueckStatus& stueck) {
  // If a position from an order has 5 taken pieces and 1 of its own, only that 1 is extra. If it
  // comes from an offer, all 6 are.
  return !stueck.IsAusVorgUebernommen() || !YIsBestellt(position);
}

// Counts the pieces that came through the source from further back. If 5 were taken from it and it
// had itself taken 3 of those, the result is 3.
int YCountDurchgereichte(const IPositionEntry& position, const IPositionEntry& quelle) {
  const std::span<const Y_StueckStatus> dort = quelle.GetPosState()->GetIterator();
  const Y_StueckIndex index(dort, Y_StueckIndex::ByKid);
  return int(std::ranges::count_if(position.GetPosState()->GetIterator(), [&](const Y_StueckStatus& stueck) {
    const int i = stueck.IsAusVorgUebernommen() ? index.Find(stueck.GetVorgKid().ToKid()) : -1;
    return i >= 0 && dort[i].IsAusVorgUebernommen();
  }));
}

void Y_HerkunftsIndex::Add(const Y_ID& zeile, const Y_PositionsStatus* status) {
  // A line without a valid predecessor position is left out, and adding the same line twice has no
  // effect.
  if (status && status->GetVorgaengerPosId().IsValid()) m_zeilen[status->GetVorgaengerPosId()].AddIfNew(zeile);
}

// The span views the list inside the index, so fetch it again after a further Add. An unknown
// position gives an empty span and leaves no entry behind.
std::span<const Y_ID> Y_HerkunftsIndex::GetUebernommene(const Y_ID& vorgaengerPos) const {
  const auto found = m_zeilen.find(vorgaengerPos);
  return found == m_zeilen.end() ? std::span<const Y_ID>() : found->second;
}
