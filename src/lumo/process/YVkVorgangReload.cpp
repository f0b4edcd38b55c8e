// What of the own changes can be kept when the process takes over what another user has saved.
#include "lumo/agreements/YEntfalleneErstattung.h"
#include "lumo/agreements/YGeaendertePositionen.h"
#include "lumo/agreements/YGeaenderteZuAbschlaege.h"
#include "lumo/agreements/YVergebeneFestbetraege.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YOhneWare.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YPosArtTexte.h"
#include "lumo/process/YStorableBeleg.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/takeover/YPositionsUebernahmeInBestellungManager.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagVorMwstEntry.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YContains.h"
#include "platform/core/YEntlasse.h"
#include "platform/core/YErrorHandler.h"

namespace {
using Ref = Y_Ref1To1Beleg;

bool IstGlied(const Ref& ref) { return YIsInEinerKette(ref.GetBelegArt()); }  // that the next one settles and deducts

// The goods that a final invoice could still bill: all that is open in its order, and what a call-off or a delivery
// note has on top of that
Y_Kid_Set GetOffeneWare(const IBeleg* beleg, const IBeleg& schluss) {
  Y_Kid_Set offene;
  if (!beleg) return offene;
  const bool istBezug = schluss.GetReferenzBelegId() == X_Id(beleg->GetKid());
  for (const IPositionEntry* zeile : *beleg->GetPositionsDaten())
    if (!YIsOhneWare(*zeile) && zeile->GetPosState())
      for (const Y_StueckStatus& stueck : zeile->GetPosState()->GetConstIterator())
        if (stueck.IsUebergebbar() && stueck.IsAbrechenbar() && (istBezug || YIsZusatz(*zeile, stueck)))
          offene.Add(stueck.GetKid());
  return offene;
}

// What a document rests on; nothing while it cannot be read
struct Bezuege {
  explicit Bezuege(const IBeleg* beleg) {
    if (!beleg) return;
    const auto add = [](std::vector<Y_ID>& kids, const X_Id& kid) {
      if (!kid.IsNull()) kids.push_back(kid.ToKid());
    };
    add(summen, beleg->GetSummenDaten()->GetHerkunftsBelegId());
    for (const Y_ID& kid : beleg->GetSummenDaten()->GetAbgezogene()) add(summen, X_Id(kid));
    if (beleg->IsSchlussRechnung())
      add(summen, beleg->GetReferenzBelegId());  // no later one would bill what is missing
    if (beleg->IsRechnung())
      for (const IBeleg* gutschrift : YGetNeuBerechneteGutschriften(*beleg)) add(summen, gutschrift->GetKid());
    for (const Y_ID& kid : beleg->GetVorgaengerBelegIds()) add(belege, X_Id(kid));
    add(belege, beleg->GetVorgaengerBelegId());
    if (beleg->HasReferenzBeleg()) add(belege, beleg->GetReferenzBelegId());
    if (beleg->IsAngebot() || beleg->IsAuftrag()) AddEmpfangene(*beleg);
  }
  bool Contains(const Y_ID& kid) const { return YContains(summen, kid) || YContains(belege, kid); }
  std::vector<Y_ID> summen;  // what its totals come from, deduct or settle
  std::vector<Y_ID> belege;  // what it was made from or follows

 private:
  // What a partner has sent, and is taken over now, is noted nowhere as the origin, but its lines keep their ids.
  void AddEmpfangene(const IBeleg& beleg) {
    for (Ref* ref : beleg.GetVorgang()->GetStatusIterator()) {
      if (!ref->IsChanged() || !ref->GetBelegArt().IsValidInTransferBeleg()) continue;
      const IBeleg* const empfangener = ref->GetObj(beleg.GetVorgang());
      const auto istHier = [&](const IPositionEntry* zeile) {
        return beleg.GetPositionsDaten()->pFindPosition(zeile->GetKid());
      };
      if (empfangener && std::ranges::any_of(*empfangener->GetPositionsDaten(), istHier))
        belege.push_back(ref->GetKid());
    }
  }
};

// A change is kept while what it rests on is as it was, and the other user has neither changed the same document nor
// used it in a new one. With his new documents beside it, the process is one that a single user could have made. Marks
// and time stamps tell what is new. Where totals count with those of another document, that one may have changed in all
// but its amounts.
class Abgleich {
 public:
  Abgleich(const Y_VkVorgang& own, const Y_VorgangRef1ToNBelege& belege, const Y_VkVorgang& other,
           const Y_VorgangRef1ToNBelege& andere, const Y_Kid_Set& keep)
      : m_own(own), m_other(other), m_belege(belege), m_andere(andere) {
    Y_Kid_Array kids;
    belege.GetBelegRefs(kids);
    for (const Y_ID& kid : kids)
      if (Ref* const ref = belege.pFindStatus(kid); ref->IsChanged())
        (keep.Contains(kid) ? m_behaltene : m_aufgegebene)
            .push_back({ref, Bezuege(GetBeleg(own, kid)), Bezuege(GetBeleg(other, kid))});
    for (Ref* const anderer : other.GetStatusIterator())
      if (const Y_ID kid = anderer->GetKid();
          !belege.pFindStatus(kid) || (Find(m_aufgegebene, kid) && !YFindRef(own, kid)))
        m_neue.push_back(anderer);
  }
  bool IsPossible() const {  // false: the reason has been reported
    const auto fits = [&](const Geaenderter& bleibt) {
      return RuhtAufGleichem(bleibt) && IsUnberuehrt(bleibt) && PasstDaneben(bleibt);
    };
    return std::ranges::all_of(m_behaltene, fits) && KennenSchlussRechnungenAlles();
  }
  // The other user has written or changed such a document, which nobody has been told of here.
  bool HatNeuesDort(const Y_AtVKBelegArt& art) const {
    return m_other.GetStatusIterator().Find([&](Ref& ref) {
      return ref.GetBelegArt() == art && (YContains(m_neue, &ref) || IstNeuerDort(ref.GetKid()));
    }) != nullptr;
  }

 private:
  struct Geaenderter {  // or new, or deleted
    Ref* ref;
    Bezuege hier, dort;
    bool RestsOn(const Y_ID& kid) const { return hier.Contains(kid) || dort.Contains(kid); }
  };
  static const IBeleg* GetBeleg(const Y_VkVorgang& vorgang, const Y_ID& kid) {
    return YFindRef(vorgang, kid) ? vorgang.GetBeleg(kid) : nullptr;
  }
  static const Ref* Find(const std::vector<Geaenderter>& liste, const Y_ID& kid) {
    const auto found = std::ranges::find_if(liste, [&](const auto& einer) { return einer.ref->GetKid() == kid; });
    return found == liste.end() ? nullptr : found->ref;
  }
  static bool Refuse(const Y_LStringW& grund, const Ref& bleibt, const Ref& anderer) {
    return YReportError(grund, {bleibt.GetBelegNummer(), anderer.GetBelegNummer()});
  }
  // Saved by the other user since it was read here
  bool IstNeuerDort(const Y_ID& kid) const {
    Ref *const hier = m_belege.pFindStatus(kid), *const dort = m_andere.pFindStatus(kid);
    if (!hier || !dort || !hier->IsRefObjectPresent()) return false;
    const Y_StorableBeleg *const eigener = hier->GetSrcObj(&m_own), *const neuester = dort->GetSrcObj(&m_other);
    return !eigener || !neuester || eigener->GetTimestamp() != neuester->GetTimestamp();
  }
  bool HatAndereSummen(const Y_ID& kid) const {
    const IBeleg *const hier = GetBeleg(m_own, kid), *const dort = GetBeleg(m_other, kid);
    return !hier || !dort || std::ranges::any_of(y_beideAnsichten, [&](Y_LumoAnsicht ansicht) {
      return hier->GetBelegNettoSumme(ansicht) != dort->GetBelegNettoSumme(ansicht) ||
             hier->GetBelegSumme(ansicht) != dort->GetBelegSumme(ansicht);
    });
  }
  // A down payment, say, that was read when the other user had deducted it, may be open again here.
  bool IstAndersBerechnet(const Y_ID& kid) const {
    const Ref *const hier = YFindRef(m_own, kid), *const dort = YFindRef(m_other, kid);
    return HatAndereSummen(kid) || (IstGlied(*hier) && hier->IsInAktiv() != dort->IsInAktiv());
  }

  // ---- Is what it rests on as it was?

  bool RuhtAufGleichem(const Geaenderter& bleibt) const {
    return FitsVorgang(*bleibt.ref) && HasBezuege(bleibt) && HasBeteiligte(bleibt);
  }

  // The process has got another customer, or is billed in another way: its main order, say, or each order for itself.
  // No later invoice would deduct one that was written for the other way.
  bool FitsVorgang(const Ref& bleibt) const {
    if (m_own.GetGpId() != m_other.GetGpId() && !bleibt.IsDeleted() && X_Id(bleibt.GetGpId()) == m_own.GetGpId())
      return YReportError(L"ERR_LUMO_VORGANG_ANDERER_GP", {bleibt.GetBelegNummer()});
    const Y_AtVKBelegArt art = bleibt.GetBelegArt();
    const bool andereAbrechnung = m_own.ContainsHauptAuftrag() && m_other.ContainsHauptAuftrag() &&
                                  m_own.GetAbrechnungsArt() != m_other.GetAbrechnungsArt();
    return !(andereAbrechnung && bleibt.IsInserted() && (art.IsValidRechnung() || art.IstLvAbrechnung())) ||
           YReportError(L"ERR_LUMO_ABRECHNUNGSART_GEAENDERT", {bleibt.GetBelegNummer()});
  }

  // It was read here after the other user had taken pieces for it, and what they came from before that: they have left
  // it, and are not back there.
  bool HatVerloreneStuecke(const Y_ID& beleg, const Y_ID& herkunft) const {
    const auto zahl = [&](const Y_VkVorgang& vorgang) {
      const IBeleg* const stand = GetBeleg(vorgang, beleg);
      return stand ? stand->GetAusVorgaengerUebernommenePosStkZahl(herkunft) : 0;
    };
    return IstNeuerDort(herkunft) && zahl(m_own) < zahl(m_other);
  }

  // What it was made from is gone, or what its totals come from or deduct asks for another amount.
  bool HasBezuege(const Geaenderter& bleibt) const {
    const auto& [ref, hier, dort] = bleibt;
    const auto fehlt = [&](const Y_ID& kid) { return !dort.Contains(kid) && !YFindRef(m_other, kid); };
    const auto istAnders = [&](const Y_ID& kid) {
      return YContains(hier.summen, kid) && !YContains(dort.summen, kid) && HatAndereSummen(kid);
    };
    for (const Ref* bezug : m_own.GetStatusIterator())
      if (const Y_ID kid = bezug->GetKid();
          !bezug->IsInserted() && !Find(m_behaltene, kid) &&
          ((hier.Contains(kid) && fehlt(kid)) || istAnders(kid) || HatVerloreneStuecke(ref->GetKid(), kid)))
        return Refuse(L"ERR_LUMO_BEZUG_GEAENDERT", *ref, *bezug);
    return true;
  }

  // A takeover changes two documents and more. With only some, the same pieces could be billed once more, or never.
  bool HasBeteiligte(const Geaenderter& bleibt) const {
    for (const Geaenderter& geht : m_aufgegebene)
      if (const Y_ID kid = geht.ref->GetKid(); bleibt.RestsOn(kid) || geht.RestsOn(bleibt.ref->GetKid()))
        return Refuse(
            Y_LStringW(IstNeuerDort(kid) ? L"ERR_LUMO_BEZUG_GEAENDERT" : L"ERR_LUMO_UEBERNAHME_HALB_BEHALTEN"),
            *bleibt.ref, *geht.ref);
    return true;
  }

  // ---- Has the other user left it alone?

  bool IsUnberuehrt(const Geaenderter& bleibt) const { return IsUnverwendet(bleibt) && IsSpeicherbar(*bleibt.ref); }

  // The other user has made a document from it, or billed its freight, say, in an invoice that was saved before. That
  // may be unread here: what its reference knows is older than its record.
  bool IsUnverwendet(const Geaenderter& bleibt) const {
    const Y_ID kid = bleibt.ref->GetKid();
    const bool geht = bleibt.ref->IsDeleted();
    const auto verwendet = [&](Ref* dort) {
      if (!YContains(m_neue, dort)) {
        const Ref* const hier = m_belege.pFindStatus(dort->GetKid());
        return geht && hier && dort->HasSummenAus(kid) && !hier->HasSummenAus(kid);
      }
      const IBeleg* const neuer = m_other.GetBeleg(dort->GetKid());
      const Bezuege bezuege(neuer);
      if (!bezuege.Contains(kid)) return false;
      const bool rechnetDamit = IstGlied(*bleibt.ref) || YContains(bezuege.summen, kid);
      // A link shows again what those before it have billed.
      const bool hatStuecke = !IstGlied(*dort) && neuer->GetAusVorgaengerUebernommenePosStkZahl(kid) > 0;
      return geht || hatStuecke || (rechnetDamit && IstAndersBerechnet(kid));
    };
    for (Ref* dort : m_other.GetStatusIterator())
      if (verwendet(dort)) return Refuse(L"ERR_LUMO_BEZUG_VERWENDET", *bleibt.ref, *dort);
    return true;
  }

  // The next save would refuse a document that somebody else has saved meanwhile, and all other changes with it.
  bool IsSpeicherbar(const Ref& bleibt) const {
    const bool istDort = YFindRef(m_other, bleibt.GetKid());
    if (bleibt.IsInserted() || (bleibt.IsDeleted() && !istDort)) return true;
    if (!istDort) return YReportError(L"ERR_LUMO_SELBELEG_NOT_FOUND", {bleibt.GetBelegNummer()});
    return !IstNeuerDort(bleibt.GetKid()) ||
           YReportError(L"ERR_LUMO_BELEG_INZWISCHEN_GEAENDERT", {bleibt.GetBelegNummer()});
  }

  // ---- Could a single user have made it beside the other one's documents?

  bool PasstDaneben(const Geaenderter& bleibt) const { return IsEinzigeAbrechnung(bleibt) && FitsNeue(*bleibt.ref); }

  // An order is billed in a chain, or else in plain invoices and contracts, or together with others with which it
  // shares a delivery note. In both, its freight would be charged twice without a word.
  bool IsEinzigeAbrechnung(const Geaenderter& bleibt) const {
    const auto& [rechnung, hier, dort] = bleibt;
    const auto rechnetAb = [](const Ref& ref) {
      const Y_AtVKBelegArt art = ref.GetBelegArt();
      return art.IsValidRechnung() || art.IstVertrag() || (art.IstLieferschein() && ref.GetAnzVorgBelege() > 1);
    };
    const auto nennt = [](Ref* ref, const Y_ID& auftrag, const Y_VkVorgang& vorgang) {
      return ref && (ref->IsBelegMyVorgaengerBeleg(auftrag, &vorgang) || ref->HasSummenAus(auftrag));
    };
    if (!rechnetAb(*rechnung)) return true;
    for (Ref* andere : m_other.GetStatusIterator()) {
      if (!rechnetAb(*andere) || IstGlied(*andere) == IstGlied(*rechnung) ||
          Find(m_behaltene, andere->GetKid()))  // it is as it is here, or deleted
        continue;
      const Y_ID auftrag =
          (IstGlied(*andere) ? andere->GetReferenzBelegId(&m_other) : rechnung->GetReferenzBelegId(&m_own)).ToKid();
      if (hier.Contains(auftrag) && !dort.Contains(auftrag) && nennt(andere, auftrag, m_other) &&
          !nennt(YFindRef(m_own, andere->GetKid()), auftrag, m_own))  // else it was known here
        return Refuse(L"ERR_LUMO_BELEG_NICHT_DANEBEN", *rechnung, *andere);
    }
    return true;
  }

  // A new document beside the other user's new ones
  bool FitsNeue(const Ref& bleibt) const {
    if (!bleibt.IsInserted()) return true;
    for (Ref* anderer : m_neue) {
      if (FolgtDemselben(bleibt, *anderer)) return Refuse(L"ERR_LUMO_KETTE_VERZWEIGT", bleibt, *anderer);
      if (!CanStehenNeben(bleibt, *anderer)) return Refuse(L"ERR_LUMO_BELEG_NICHT_DANEBEN", bleibt, *anderer);
    }
    return true;
  }
  // The next link of a chain deducts the one that it follows. Of two that follow the same, one would never be deducted.
  bool FolgtDemselben(const Ref& neuer, Ref& anderer) const {
    return IstGlied(neuer) && IstGlied(anderer) &&
           anderer.IsBelegMyVorgaengerBeleg(m_own.GetBeleg(neuer.GetKid())->GetVorgaengerBelegId().ToKid(), &m_other);
  }
  // Not so two main orders, or one beside orders that are not made from it: not all of them could be billed. Nor two
  // guarantee invoices for one final invoice: both would be. Nor two transfer documents that drew the same number from
  // the process: the file of the one would replace that of the other.
  bool CanStehenNeben(const Ref& neuer, Ref& anderer) const {
    const Y_AtVKBelegArt art = neuer.GetBelegArt(), seine = anderer.GetBelegArt();
    if (art.IsValidTransferBeleg() && seine.IsValidTransferBeleg())
      return anderer.GetBelegNummer().CompareNoCase(neuer.GetBelegNummer()) != 0;
    if (art.IstBuergschaft() && seine == art)
      return !anderer.IsBelegMyRefBeleg(neuer.GetReferenzBelegId().ToKid(), &m_other);
    return Y_VorgangManager::CanBeCreatedBeside(seine, art) && Y_VorgangManager::CanBeCreatedBeside(art, seine);
  }

  // What is open in a document of the one, and unknown to the final invoice of the other, would be in no invoice. The
  // test picks the documents. Null: there is none.
  static const Ref* FindUnbekannten(const Ref& rechnung, const Y_VkVorgang& ihrer, const Y_VkVorgang& anderer,
                                    const auto& kommtVonDort) {
    if (rechnung.GetBelegArt() != Y_AtVKBelegArt::SchlussRechnung()) return nullptr;
    const IBeleg* const schluss = GetBeleg(ihrer, rechnung.GetKid());
    Y_BelegListe belege;
    Y_VorgangManager::ErmittleInZielBelegUebernehmbareBelege(schluss, &anderer, false, belege);
    for (const IBeleg* beleg : belege) {
      const Y_ID kid = beleg->GetKid();
      if (!kommtVonDort(kid)) continue;
      // One that was settled then is read only now, with what it has got since.
      const Ref* const bekannter = YFindRef(ihrer, kid);
      const bool kannteOffenes = bekannter && (bekannter->IsRefObjectPresent() || bekannter->IsAktiv());
      const Y_Kid_Set bekannte = GetOffeneWare(kannteOffenes ? GetBeleg(ihrer, kid) : nullptr, *schluss);
      if (!std::ranges::includes(bekannte, GetOffeneWare(GetBeleg(anderer, kid), *schluss)))
        return YFindRef(anderer, kid);
    }
    return nullptr;
  }
  bool KennenSchlussRechnungenAlles() const {
    const auto istBehalten = [&](const Y_ID& kid) { return Find(m_behaltene, kid) != nullptr; };
    for (const Geaenderter& bleibt : m_behaltene)
      if (!bleibt.ref->IsInserted()) continue;
      else if (const Ref* const dort = FindUnbekannten(*bleibt.ref, m_own, m_other, std::not_fn(istBehalten)))
        return Refuse(L"ERR_LUMO_BEZUG_GEAENDERT", *bleibt.ref, *dort);
    for (const Ref* neue : m_neue)
      if (const Ref* const hier = FindUnbekannten(*neue, m_other, m_own, istBehalten))
        return Refuse(L"ERR_LUMO_BEZUG_VERWENDET", *hier, *neue);
    return true;
  }

  const Y_VkVorgang &m_own, &m_other;
  const Y_VorgangRef1ToNBelege &m_belege, &m_andere;
  std::vector<Geaenderter> m_behaltene, m_aufgegebene;
  std::vector<Ref*> m_neue;  // written by the other user, or deleted here, which is not kept
};

// Freight, say, that both have billed alone, from an order that neither of them has changed
bool CheckFestbetraege(IBeleg& beleg, const Y_VkVorgang& other) {
  const IBeleg* const vorgaenger = YFindHerkunft(beleg);
  const IBeleg* const dort = YFindRef(other, beleg.GetKid()) ? other.GetBeleg(beleg.GetKid()) : nullptr;
  const auto istNeu = [&](const ISumTabEntry* zeile) {  // and not saved before
    return YIsFestbetrag(*zeile) && !(dort && dort->GetSummenDaten()->pFindKey(zeile->GetKid()));
  };
  if (!vorgaenger || std::ranges::none_of(*beleg.GetSummenDaten(), istNeu)) return true;
  YCheckVergebeneFestbetraege(*beleg.GetSummenDaten(), beleg, *vorgaenger);
  return beleg.AktualisiereSummenUndZahlung();
}

// A credit note that was deleted here, or freight that was struck from an order: he may have billed that meanwhile.
void CheckEntfallenes(const IBeleg& dort, const IBeleg* hier, bool hatBerechnet) {
  if (!hier) return YCheckErstattungGeloescht(dort);
  if (!hatBerechnet || !(dort.IsAuftrag() || dort.IsHauptAuftrag())) return;
  for (const ISumTabEntry* zeile : *dort.GetSummenDaten())
    if (!hier->GetSummenDaten()->pFindKey(zeile->GetKid())) YCheckBerechnetesEntfernt(*zeile, dort);
}

// He has withdrawn a refund whose goods have got another price here: their invoice asks for the old one again.
void CheckZurueckgenommeneErstattungen(const Y_VkVorgang& own, const Y_VkVorgang& other, const Y_Kid_Set& keep) {
  const auto istAuftrag = [&](const Y_ID& kid) {
    const Ref* const ref = YFindRef(own, kid);
    return ref && (ref->GetBelegArt().IstAuftrag() || ref->GetBelegArt().IstHauptAuftrag());
  };
  if (std::ranges::none_of(keep, istAuftrag)) return;
  for (Ref* ref : own.GetStatusIterator())
    if (ref->GetBelegArt().IstGutschrift() && ref->IsRefObjectPresent() && !ref->IsChanged() &&
        !YFindRef(other, ref->GetKid()))
      YCheckErstattetePreise(*ref->GetObj(&own));
}
}  // namespace

// The time stamp comes only with all of the other's documents, else the next save would drop what he has added.
bool Y_VkVorgang::ReloadByObject(const Y_VkVorgang* other, const Y_Kid_Set& keep) {
  if (!other) return false;
  if (!YIsIntakt(*other)) return false;
  if (other->GetTimestamp() == GetTimestamp()) return true;
  YVergissEntlassene();
  const Y_AnswerScope answers;  // a document that cannot be read just now may have taken the same pieces
  // All that is open here is read there, before anything changes.
  for (const Ref* ref : GetStatusIterator())
    if (ref->IsRefObjectPresent() && YFindRef(*other, ref->GetKid())) other->GetBeleg(ref->GetKid());
  const Abgleich abgleich(*this, m_belege, *other, other->m_belege, keep);
  if (!abgleich.IsPossible() || !answers.AreCompleteOrReport()) return false;
  const bool hatBestellt = abgleich.HatNeuesDort(Y_AtVKBelegArt::AusgehendeBestellung()),
             hatErstattet = abgleich.HatNeuesDort(Y_AtVKBelegArt::Gutschrift()),
             hatBerechnet = abgleich.HatNeuesDort(Y_AtVKBelegArt::Rechnung()) ||
                            abgleich.HatNeuesDort(Y_AtVKBelegArt::SchlussRechnung()),
             hatAbgerechnet = hatBerechnet || abgleich.HatNeuesDort(Y_AtVKBelegArt::Auftrag());
  CheckZurueckgenommeneErstattungen(*this, *other, keep);  // while they are still here
  if (!m_belege.ReloadByObject(this, &other->m_belege, keep)) return false;
  if (hatAbgerechnet)
    for (const Y_ID& kid : keep)
      if (const IBeleg* const dort = YFindRef(*other, kid) ? other->GetBeleg(kid) : nullptr)
        CheckEntfallenes(*dort, YFindRef(*this, kid) ? GetBeleg(kid) : nullptr, hatBerechnet);
  for (Ref* ref : GetStatusIterator()) {
    if (!ref->IsChanged()) continue;
    IBeleg& beleg = *ref->GetObj(this);
    if (!CheckFestbetraege(beleg, *other)) return false;
    if (hatBestellt && ref->GetBelegArt() == Y_AtVKBelegArt::AusgehendeBestellung()) YCheckMehrfachBestellt(beleg);
    if (hatAbgerechnet && beleg.IsRechnung()) YCheckNeuGeschriebene(beleg);
    if (hatErstattet && beleg.IsGutschrift()) beleg.AktualisiereZahlungsDaten();  // it says what is too much now
  }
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
