// What of the own changes can be kept when the process takes over what another user has saved.
#include "lumo/deductions/YAbzTab.h"
#include "lumo/documents/YKettenBeleg.h"
#include "lumo/documents/YVergebeneFestbetraege.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YEntlasse.h"
#include "lumo/process/YPosArtTexte.h"
#include "lumo/process/YStorableBeleg.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/totalstable/YBelegAbzugZeile.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagVorMwstEntry.h"
#include "platform/core/YAnswerScope.h"

namespace {
using Ref = Y_Ref1To1Beleg;

Ref* FindRef(const Y_VkVorgang& vorgang, const Y_ID& kid) {
  return vorgang.GetStatusIterator().Find([&](const Ref& ref) { return ref.GetKid() == kid; });
}

// Written by the other user, or deleted here, which is not kept
bool KommtHinzu(const Ref& anderer, const Y_VorgangRef1ToNBelege& belege, const Y_Kid_Set& keep) {
  const Ref* const hier = belege.pFindStatus(anderer.GetKid());
  return !hier || (hier->IsDeleted() && !keep.Contains(anderer.GetKid()));
}

// The documents that it was made from, follows or deducts, each as often as it does so
std::vector<Y_ID> GetBezuege(const IBeleg& beleg) {
  const Y_Kid_Set& vorgaenger = beleg.GetVorgaengerBelegIds();
  std::vector<Y_ID> kids(vorgaenger.begin(), vorgaenger.end());
  const auto add = [&](const X_Id& kid) {
    if (!kid.IsNull()) kids.push_back(kid.ToKid());
  };
  add(beleg.GetVorgaengerBelegId());
  if (beleg.HasReferenzBeleg()) add(beleg.GetReferenzBelegId());
  add(beleg.GetSummenDaten()->GetHerkunftsBelegId());
  for (const ISumTabEntry* zeile : *beleg.GetSummenDaten())
    if (const auto* abzug = dynamic_cast<const Y_BelegAbzugZeile*>(zeile)) add(X_Id(abzug->GetBelegId()));
  return kids;
}

bool IstImKonto(const IBeleg* beleg, const Y_ID& rechnung) {
  const auto* const vertrag = dynamic_cast<const Y_Vertrag*>(beleg);
  return vertrag && vertrag->GetVertragsKontoDaten()->FindBelegBuchung(rechnung);
}

// For a document that follows them: a chain has to ask for the same amount, a contract to have booked it
bool IsDerselbe(const IBeleg* bezug, const IBeleg* dort, const Y_ID& neuer) {
  if (IstImKonto(bezug, neuer)) return IstImKonto(dort, neuer);
  return !dynamic_cast<const Y_KettenBeleg*>(bezug) ||
         (dort && std::ranges::all_of(y_beideAnsichten, [&](Y_LumoAnsicht ansicht) {
            return bezug->GetBelegNettoSumme(ansicht) == dort->GetBelegNettoSumme(ansicht) &&
                   bezug->GetBelegSumme(ansicht) == dort->GetBelegSumme(ansicht);
          }));
}

// What a new or changed document has come to refer to, comes from the other side, and is another one there, or none
template <class Test>
const Ref* FindAnderenBezug(const Y_VkVorgang& vorgang, const Ref& neuer, const Y_VkVorgang& anderer,
                            Test kommtVonDort) {
  const IBeleg* const beleg = vorgang.GetBeleg(neuer.GetKid());  // null: it cannot be read just now
  const IBeleg* const dort = FindRef(anderer, neuer.GetKid()) ? anderer.GetBeleg(neuer.GetKid()) : nullptr;
  const std::vector<Y_ID> bezuege = beleg ? GetBezuege(*beleg) : std::vector<Y_ID>();
  const std::vector<Y_ID> bekannte = dort ? GetBezuege(*dort) : std::vector<Y_ID>();
  for (const Y_ID& kid : bezuege) {
    // Also where it deducts now what it only followed before
    const bool istNeu = std::ranges::count(bezuege, kid) > std::ranges::count(bekannte, kid);
    const Ref* const bezug = istNeu && kommtVonDort(kid) ? FindRef(vorgang, kid) : nullptr;
    if (!bezug) continue;
    if (!FindRef(anderer, kid) || !IsDerselbe(vorgang.GetBeleg(kid), anderer.GetBeleg(kid), neuer.GetKid()))
      return bezug;
  }
  return nullptr;
}

// Deleted here, while the other user has billed its freight, say, in an invoice that was saved before. That may be
// unread here: what its reference knows is older than its record.
const Ref* FindGeloeschteHerkunft(const Ref& dort, const Y_VorgangRef1ToNBelege& belege, const Y_Kid_Set& keep) {
  const Ref* const hier = belege.pFindStatus(dort.GetKid());
  for (const Y_ID& kid : keep) {
    const Ref* const herkunft = belege.pFindStatus(kid);
    if (hier && herkunft && herkunft->IsDeleted() && dort.HasSummenAus(kid) && !hier->HasSummenAus(kid))
      return herkunft;
  }
  return nullptr;
}

// One user writes a final invoice that deducts 119.00, the other deletes that down payment, or asks for 476.00.
bool KeepsBezuege(const Y_VkVorgang& own, const Y_VorgangRef1ToNBelege& belege, const Y_VkVorgang& other,
                  const Y_Kid_Set& keep) {
  const auto bleibt = [&](const Y_ID& kid) {  // as it is here, or deleted
    const Ref* const ref = belege.pFindStatus(kid);
    return ref && ref->IsChanged() && keep.Contains(kid);
  };
  for (const Ref* neuer : own.GetStatusIterator()) {
    if (!bleibt(neuer->GetKid())) continue;
    if (const Ref* bezug = FindAnderenBezug(own, *neuer, other, std::not_fn(bleibt)))
      return YReportError(L"ERR_LUMO_BEZUG_GEAENDERT", {neuer->GetBelegNummer(), bezug->GetBelegNummer()});
  }
  for (const Ref* neuer : other.GetStatusIterator()) {
    if (const Ref* bezug = KommtHinzu(*neuer, belege, keep) ? FindAnderenBezug(other, *neuer, own, bleibt)
                                                            : FindGeloeschteHerkunft(*neuer, belege, keep))
      return YReportError(L"ERR_LUMO_BEZUG_VERWENDET", {bezug->GetBelegNummer(), neuer->GetBelegNummer()});
  }
  return true;
}

// Two main orders, or one beside orders that are not made from it: not all of them could be billed.
bool KeepsNebeneinander(const Y_VkVorgang& own, const Y_VorgangRef1ToNBelege& belege, const Y_VkVorgang& other,
                        const Y_Kid_Set& keep) {
  for (const Ref* neuer : own.GetStatusIterator()) {
    if (!neuer->IsInserted() || !keep.Contains(neuer->GetKid())) continue;
    const Y_AtVKBelegArt art = neuer->GetBelegArt();
    const Ref* const anderer = other.GetStatusIterator().Find([&](const Ref& ref) {
      return KommtHinzu(ref, belege, keep) && !(Y_VorgangManager::CanBeCreatedBeside(ref.GetBelegArt(), art) &&
                                                Y_VorgangManager::CanBeCreatedBeside(art, ref.GetBelegArt()));
    });
    if (anderer)
      return YReportError(L"ERR_LUMO_BELEG_NICHT_DANEBEN", {neuer->GetBelegNummer(), anderer->GetBelegNummer()});
  }
  return true;
}

// The next save would refuse a document that somebody else has saved meanwhile, and all other changes with it.
bool KeepsWasSichSpeichernLaesst(const Y_VkVorgang& own, const Y_VorgangRef1ToNBelege& belege, const Y_VkVorgang& other,
                                 const Y_VorgangRef1ToNBelege& andere, const Y_Kid_Set& keep) {
  for (const Y_ID& kid : keep) {
    Ref *const hier = belege.pFindStatus(kid), *const dort = andere.pFindStatus(kid);
    if (!hier || !hier->IsChanged() || hier->IsInserted() || (hier->IsDeleted() && !dort)) continue;
    if (!dort) return YReportError(L"ERR_LUMO_SELBELEG_NOT_FOUND", {hier->GetBelegNummer()});
    const Y_StorableBeleg *const eigener = hier->GetSrcObj(&own), *const neuester = dort->GetSrcObj(&other);
    if (!eigener || !neuester) return false;
    if (eigener->GetTimestamp() != neuester->GetTimestamp())
      return YReportError(L"ERR_LUMO_BELEG_INZWISCHEN_GEAENDERT", {hier->GetBelegNummer()});
  }
  return true;
}

// What an invoice does to the document before it also where no piece moves: the next link of a chain settles that one
// until it is handed back, and a contract has it in its account.
int CountOhneStuecke(const IBeleg& beleg, const IBeleg& vorgaenger) {
  const bool folgt = beleg.GetVorgaengerBelegId() == X_Id(vorgaenger.GetKid()) &&
                     dynamic_cast<const Y_KettenBeleg*>(&beleg) && dynamic_cast<const Y_KettenBeleg*>(&vorgaenger);
  return folgt ? 1 + vorgaenger.IsInAktiv() : IstImKonto(&vorgaenger, beleg.GetKid());
}

void ForEachStueck(const IBeleg& beleg, const auto& tu) {
  const auto walk = [&](const auto* tabelle) {
    if (!tabelle) return;
    for (const auto* zeile : *tabelle)
      if (const Y_PositionsStatus* const status = zeile->GetPosState())
        std::ranges::for_each(status->GetConstIterator(), tu);
  };
  walk(beleg.GetPositionsDaten());
  walk(Y_AbzTab::Of(beleg));
}

// What was billed from a delivery note or a call-off names the order or the main order behind it, but is settled in
// all.
void AddDahinter(const IBeleg& quelle, std::set<Y_ID>& stuecke) {
  if (!quelle.IsLieferschein() && !quelle.IsAuftrag()) return;
  ForEachStueck(quelle, [&](const Y_StueckStatus& stueck) {
    if (stueck.IsUebergeben() && stueck.IsAusVorgUebernommen()) stuecke.insert(stueck.GetVorgKid().ToKid());
  });
  for (const Y_ID& kid : quelle.GetVorgaengerBelegIds())
    if (const IBeleg* const abruf = quelle.GetVorgang()->GetBeleg(kid); abruf && abruf->IsAuftrag())
      ForEachStueck(*abruf, [&](const Y_StueckStatus& stueck) {
        if (stueck.IsAusVorgUebernommen() && stuecke.contains(stueck.GetKid()))
          stuecke.insert(stueck.GetVorgKid().ToKid());
      });
}

// Piece by piece: in one line of a final invoice they may come from the order and from several links of its chain.
int CountStueckeAus(const IBeleg& quelle, const IBeleg& beleg) {
  if (quelle.GetBelegArt().IstLv())  // whose entries have no pieces of their own
    return beleg.GetAusVorgaengerUebernommenePosStkZahl(quelle.GetKid());
  std::set<Y_ID> dortige;
  ForEachStueck(quelle, [&](const Y_StueckStatus& stueck) { dortige.insert(stueck.GetKid()); });
  AddDahinter(quelle, dortige);
  int anzahl = 0;
  ForEachStueck(beleg, [&](const Y_StueckStatus& stueck) {
    anzahl += stueck.IsAusVorgUebernommen() && dortige.contains(stueck.GetVorgKid().ToKid());
  });
  return anzahl;
}

// Also the call-offs and deliveries of its order, which are read only if they have goods of that.
Y_Kid_Set GetQuellen(const IBeleg& beleg) {
  using Art = Y_AtVKBelegArt;
  Y_Kid_Set kids(GetBezuege(beleg));
  if (!beleg.GetBelegArt().IsValidRechnung()) return kids;
  const Y_VkVorgang* const vorgang = beleg.GetVorgang();
  for (const Art& art : {Art::Auftrag(), Art::Lieferschein()})
    for (Ref* ref : vorgang->GetStatusIterator())
      if (ref->GetBelegArt() == art &&
          std::ranges::any_of(ref->GetVorgaengerIds(vorgang), [&](const Y_ID& kid) { return kids.Contains(kid); }))
        kids.Add(ref->GetKid());
  return kids;
}

// A takeover changes two documents. With only one of its sides, the same pieces could be billed once more, or never.
bool KeepsWholeUebernahmen(const Y_VkVorgang& own, const Y_VkVorgang& other, const Y_Kid_Set& keep) {
  Y_Kid_Set kids(keep);
  for (const Ref* ref : own.GetStatusIterator())
    if (ref->IsRefObjectPresent()) kids.Add(ref->GetKid());  // what was never read has not changed here
  for (const Ref* ref : other.GetStatusIterator())           // what was deleted here comes back
    if (!FindRef(own, ref->GetKid())) kids.Add(ref->GetKid());
  const auto findQuelle = [&](const Y_ID& kid) {
    const Ref* const hier = FindRef(own, kid);
    return hier ? hier : FindRef(other, kid);
  };
  for (const Y_ID& kid : kids) {
    const IBeleg* const belege[] = {FindRef(own, kid) ? own.GetBeleg(kid) : nullptr,
                                    FindRef(other, kid) ? other.GetBeleg(kid) : nullptr};
    const auto getStuecke = [&](int seite, const Y_ID& quelle) {
      const IBeleg* const beleg = belege[seite];
      const IBeleg* const von = beleg ? beleg->GetVorgang()->GetBeleg(quelle) : nullptr;
      return von ? CountStueckeAus(*von, *beleg) + CountOhneStuecke(*beleg, *von) : 0;
    };
    for (const IBeleg* beleg : belege) {
      if (!beleg) continue;
      for (const Y_ID& quelle : GetQuellen(*beleg))
        if (const Ref* const von = keep.Contains(quelle) == keep.Contains(kid) ? nullptr : findQuelle(quelle);
            von && getStuecke(0, quelle) != getStuecke(1, quelle))
          return YReportError(L"ERR_LUMO_UEBERNAHME_HALB_BEHALTEN", {beleg->GetBelegNummer(), von->GetBelegNummer()});
    }
  }
  return true;
}

// The next link of a chain deducts the one that it follows. Of two that follow the same, one would never be deducted.
bool KeepsKette(const Y_VkVorgang& own, const Y_VorgangRef1ToNBelege& belege, const Y_VkVorgang& other,
                const Y_Kid_Set& keep) {
  for (const Y_ID& kid : keep) {
    const auto* const glied = FindRef(other, kid) ? nullptr : dynamic_cast<Y_KettenBeleg*>(own.GetBeleg(kid));
    if (!glied) continue;
    const Y_ID vorgaenger = glied->GetVorgaengerBelegId().ToKid();
    const Ref* const anderes = other.GetStatusIterator().Find([&](Ref& ref) {
      const Y_AtVKBelegArt art = ref.GetBelegArt();
      return (art.IstAbZahlung() || art.IstTeilRechnung() || art.IstSchlussRechnung()) &&
             KommtHinzu(ref, belege, keep) && ref.IsBelegMyVorgaengerBeleg(vorgaenger, &other);
    });
    if (anderes) return YReportError(L"ERR_LUMO_KETTE_VERZWEIGT", {glied->GetBelegNummer(), anderes->GetBelegNummer()});
  }
  return true;
}

// Freight, say, that both have billed alone, from an order that neither of them has changed
bool CheckFestbetraege(IBeleg& beleg, const Y_VkVorgang& other) {
  const X_Id& herkunft = beleg.GetSummenDaten()->GetHerkunftsBelegId();
  const IBeleg* const vorgaenger = herkunft.IsNull() ? nullptr : beleg.GetVorgang()->GetBeleg(herkunft.ToKid());
  const IBeleg* const dort = FindRef(other, beleg.GetKid()) ? other.GetBeleg(beleg.GetKid()) : nullptr;
  const auto istNeu = [&](const ISumTabEntry* zeile) {  // and not saved before
    return YIsFestbetrag(*zeile) && !(dort && dort->GetSummenDaten()->pFindKey(zeile->GetKid()));
  };
  if (!vorgaenger || std::ranges::none_of(*beleg.GetSummenDaten(), istNeu)) return true;
  YCheckVergebeneFestbetraege(*beleg.GetSummenDaten(), beleg, *vorgaenger);
  return beleg.AktualisiereSummenUndZahlung();
}
}  // namespace

// The time stamp comes only with all of the other's documents, else the next save would drop what he has added.
bool Y_VkVorgang::ReloadByObject(const Y_VkVorgang* other, const Y_Kid_Set& keep) {
  if (!other) return false;
  if (other->IsDamaged()) return YReportError(L"ERR_LUMO_BELEGDATEN_KORRUPT", {other->GetVorgangsNummer()});
  if (other->GetTimestamp() == GetTimestamp()) return true;
  YVergissEntlassene();
  const Y_AnswerScope answers;  // a document that cannot be read just now may have taken the same pieces
  if (!KeepsBezuege(*this, m_belege, *other, keep) || !KeepsWholeUebernahmen(*this, *other, keep) ||
      !KeepsKette(*this, m_belege, *other, keep) || !KeepsNebeneinander(*this, m_belege, *other, keep) ||
      !KeepsWasSichSpeichernLaesst(*this, m_belege, *other, other->m_belege, keep) || !answers.AreCompleteOrReport())
    return false;
  if (!m_belege.ReloadByObject(this, &other->m_belege, keep)) return false;
  for (Ref* ref : GetStatusIterator())
    if (ref->IsChanged() && !CheckFestbetraege(*ref->GetObj(this), *other)) return false;
  if (!answers.AreCompleteOrReport()) return false;
  const Daten eigene = m_daten;
  other->CopyBaseDataTo(this, false);
  m_abrechnungsArtBefore = m_daten.abrechnungsArt;  // as stored
  // What came into the process with a kept document, or went with it, has to stay as well.
  for (Ref* ref : GetStatusIterator())
    if (const IBeleg* const beleg = ref->IsChanged() ? ref->GetObj(this) : nullptr) {
      YTakePosArtTexte(*beleg, eigene.alternativenTexte, m_daten.alternativenTexte);
      YTakePosArtTexte(*beleg, eigene.nachtragsTexte, m_daten.nachtragsTexte);
    }
  const auto hauptAuftrag = Y_AtVKBelegArt::HauptAuftrag();
  if (ContainsBelegOfType(hauptAuftrag) != other->ContainsBelegOfType(hauptAuftrag))
    m_daten.abrechnungsArt = eigene.abrechnungsArt;
  if (m_daten.transferNummer.IsNull() &&
      GetStatusIterator().Find([](const Ref& ref) { return ref.GetBelegArt().IsValidTransferBeleg(); }))
    m_daten.transferNummer = eigene.transferNummer;
  SetTimestamp(other->GetTimestamp());
  SetModUser(other->GetModUser());
  return AktualisiereVorgangStatus();
}
