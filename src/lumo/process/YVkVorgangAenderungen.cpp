// How the list of documents changes, and what brings an earlier one back.
//
// What is ordered is delivered once and billed once. So a document that leaves the list gives its pieces back where
// they came from, at once: the next one may take them. All that this changes is marked, and one save stores it with the
// deletion, or nothing.
//
// Who rejects his changes has the new documents leave in the same way. What he had deleted, or moved between stored
// documents, is then where it was: all that was changed is as it was stored. Nothing else brings a deleted document
// back before the next save, as others may have its pieces.
#include <unordered_set>

#include "lumo/agreements/YEntfalleneErstattung.h"
#include "lumo/agreements/YGeaenderteZuAbschlaege.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/documents/YBelegArten.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YInTransferBeleg.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/documents/YVertragsKonto.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/core/YAnswerScope.h"
#include "platform/trade/IMandant.h"

namespace {
using Ref = Y_Ref1To1Beleg;

Y_AtVorgangAbrechnungsArt GetStdAbrechnungsArt() {
  const IMandant* const mandant = YGetMandantenServer().GetMandant();
  if (!mandant || mandant->GetAbrechnungsArt().IsEmpty()) return Y_AtVorgangAbrechnungsArt::SingleGp();
  return mandant->GetAbrechnungsArt();
}

// What was tendered or received took its defaults before it was filled, and a copy has those of its original.
bool HasDefaults(const IBeleg& beleg) {
  const Y_SumTab* const summen = beleg.GetSummenDaten();
  return beleg.IsLeistungsVerzeichnis() || beleg.IsInTransferBeleg() || (summen && summen->FindNettoSummenEntry());
}

// Later invoices rest on it: what it has billed would be billed again. A contract has booked also those that are gone.
bool HatFolgerechnung(const Y_VkVorgang& vorgang, const IBeleg& beleg) {
  if (const Y_Vertrag* const vertrag = beleg.GetVertrag())
    return std::ranges::any_of(vertrag->GetVertragsKontoDaten()->GetBuchungsIterator(),
                               [&](const auto* buchung) { return YFindRef(vorgang, buchung->GetBelegId()); });
  Y_Kid_Set nachfolger;
  return YIsInEinerKette(beleg) && beleg.GetUebNachfolgerBelegeIds(nachfolger) && !nachfolger.IsEmpty();
}

// What becomes of its totals on the way is nothing that the user has to hear.
bool GibZurueck(IBeleg& beleg, IBeleg& quelle, Y_Error& meldungen) {
  const Y_ErrorHandlerCookie cookie(meldungen);
  Y_BelegListe geaendert;  // the process knows
  return beleg.ReUebergebeAllePositionenAnVorgBeleg(&quelle, geaendert);
}

// A document that is as it was stored has nothing from a new one, and gave it nothing: that was read from an archive,
// and this one was bound as it is today.
bool KannKennen(const Ref& ref, bool neuen) { return !neuen || ref.IsChanged(); }

void ForEachZeile(const IBeleg& beleg, const auto& tu) {  // that has pieces
  const auto each = [&](auto* table) {
    if (!table) return;
    for (auto* zeile : *table)
      if (zeile->GetPosState()) tu(*zeile);
  };
  each(Y_AbzTab::Of(beleg));
  if (!beleg.IsAbschlagsZahlung()) each(beleg.GetPositionsDaten());
}

void ForEachZeileAus(const Y_ID& quelle, const IBeleg& beleg, const auto& tu) {
  ForEachZeile(beleg, [&](auto& zeile) {
    if (zeile.GetVorgaengerBelegId() == quelle) tu(zeile);
  });
}

// The pieces of that document that it has, and does not only show again
std::unordered_set<Y_ID> GetUebernommene(const IBeleg& beleg, const Y_ID& quelle) {
  std::unordered_set<Y_ID> stuecke;
  ForEachZeileAus(quelle, beleg, [&](const auto& zeile) {
    for (const Y_StueckStatus& stueck : zeile.GetPosState()->GetConstIterator())
      if (!stueck.GetVorgKid().IsNull() && !stueck.IsAusTRKopiert()) stuecke.insert(stueck.GetVorgKid().ToKid());
  });
  return stuecke;
}

// One link of a chain follows another, and settles it. Where a second one does, it is a copy, and settles it still.
bool HatAnderenNachfolger(const Y_VkVorgang& vorgang, const Ref& glied, const IBeleg& beleg) {
  return YIsInEinerKette(glied.GetBelegArt()) && vorgang.GetStatusIterator().Find([&](Ref& ref) {
    return ref.GetKid() != beleg.GetKid() && YIsInEinerKette(ref.GetBelegArt()) &&
           ref.IsBelegMyVorgaengerBeleg(glied.GetKid(), &vorgang);
  });
}

// The copy of a delivery note, say, has the same pieces as that. They go back with the last of them.
Y_StkUebDataListe GetBleibende(const Y_VkVorgang& vorgang, const IBeleg& beleg, const Y_ID& quelle) {
  std::unordered_set<Y_ID> andere;
  for (const IBeleg* anderer : YGetBelege(vorgang, beleg.GetBelegArt(), quelle))
    if (anderer != &beleg) andere.merge(GetUebernommene(*anderer, quelle));
  Y_StkUebDataListe bleibende;
  for (const Y_ID& stueck : GetUebernommene(beleg, quelle))
    if (andere.contains(stueck)) bleibende.AddTail(Y_PosStkUebData(stueck));
  return bleibende;
}

// What was cancelled here, or is in procurement, would stay: nobody could order or make it again. So would what a
// delivery note has passed on to an invoice: its order knows itself that it is billed, and can have it delivered again.
// What has been made does stay: it is not to be made twice.
void Oeffne(const IBeleg& beleg, const IBeleg& quelle) {
  ForEachZeileAus(quelle.GetKid(), beleg, [&](auto& zeile) {
    const int alle = zeile.GetPosState()->GetStueckZahl();
    zeile.SetState(zeile.GetPosState()
                       ->CreateStateAfterReaktivierungInAuftrag()
                       ->CreateStateAfterAktualisierungInBeschaffung(alle)
                       ->CreateStateAfterHerausnahmeAusBeschaffung(alle));
    if (beleg.IsLieferschein() && quelle.IsAuftrag())
      zeile.SetState(zeile.GetPosState()->CreateStateAfterResetUebergabeState());
  });
}

struct Rueckgabe {
  IBeleg* An;
  Y_StkUebDataListe Bleibende;
};
void Vergiss(const IBeleg& beleg, const Rueckgabe& rueckgabe) {
  if (rueckgabe.Bleibende.IsEmpty()) return;
  ForEachZeileAus(rueckgabe.An->GetKid(), beleg, [&](auto& zeile) {
    Y_Error andere;  // it names those of other lines
    zeile.SetState(zeile.GetPosState()->CreateStateAfterResetHerkunftState(rueckgabe.Bleibende, andere));
  });
}

// Its pieces are open again where they came from, but for those that another document has taken on, or whose line is
// gone. False, which is reported: a document behind it cannot be read for the moment.
bool GibAllesZurueck(Y_VkVorgang& vorgang, IBeleg& beleg, bool istNeu) {
  if (!beleg.Supports(Y_BelegFeature::RueckUebergabe) || HatFolgerechnung(vorgang, beleg)) return true;
  const Y_AnswerScope answers;
  std::vector<Rueckgabe> rueckgaben;
  std::vector<IBeleg*> behaltende;
  for (const Y_ID& kid : beleg.GetVorgaengerBelegIds()) {
    Ref* const ref = YFindRef(vorgang, kid);
    if (!ref || !KannKennen(*ref, istNeu)) continue;
    auto bleibende = GetBleibende(vorgang, beleg, kid);
    const bool bleibtAlles = HatAnderenNachfolger(vorgang, *ref, beleg) ||
                             (!bleibende.IsEmpty() && bleibende.size() == GetUebernommene(beleg, kid).size());
    IBeleg* const quelle = ref->GetObj(&vorgang);
    if (!answers.AreCompleteOrReport()) return false;  // told once, not for each
    if (quelle && bleibtAlles) behaltende.push_back(quelle);
    else if (quelle) rueckgaben.push_back({quelle, std::move(bleibende)});
  }
  // A hand-back looks at all that has pieces from there, too. It is not to fail half way.
  for (Ref* ref : vorgang.GetStatusIterator())
    if (std::ranges::any_of(rueckgaben, [&](const auto& teil) { return ref->IsBelegMyVorgaengerBeleg(teil.An); }))
      ref->GetObj(&vorgang);
  if (!answers.AreCompleteOrReport()) return false;
  for (IBeleg* quelle : behaltende) vorgang.MarkGeaendert(*quelle);  // for a new copy, which has its pieces from now on
  // A call-off or a delivery note that pieces came by takes none, and refuses while there are some.
  std::ranges::stable_partition(
      rueckgaben, [&](const Rueckgabe& teil) { return !GetUebernommene(beleg, teil.An->GetKid()).empty(); });
  bool alles = true;
  for (const Rueckgabe& rueckgabe : rueckgaben) {
    Oeffne(beleg, *rueckgabe.An);
    Vergiss(beleg, rueckgabe);
    if (Y_Error meldungen; !GibZurueck(beleg, *rueckgabe.An, meldungen)) alles = YReportError(meldungen);
  }
  return alles || answers.AreCompleteOrReport();  // what the totals of an emptied one rest on is of no matter any more
}

// Those behind a link of a chain
std::vector<IBeleg*> GetFolgende(const Y_VkVorgang& vorgang, const IBeleg& beleg, bool istNeu) {
  std::vector<IBeleg*> folgende;
  if (beleg.GetVorgaengerBelegId().IsNull()) return folgende;
  for (Ref* ref : vorgang.GetStatusIterator()) {
    if (!KannKennen(*ref, istNeu) || !ref->IsBelegMyVorgaengerBeleg(beleg.GetKid(), &vorgang)) continue;
    IBeleg* const folgender = ref->GetObj(&vorgang);
    if (folgender && !ref->IsDamaged() && folgender->GetVorgaengerBelegId() == X_Id(beleg.GetKid()))
      folgende.push_back(folgender);
  }
  return folgende;
}
// A down payment or a partial invoice that was left empty may have been continued. Those behind it then follow the one
// before it: else the next invoice would not find them, and would ask for everything again.
void CloseKette(Y_VkVorgang& vorgang, const std::vector<IBeleg*>& folgende, const X_Id& davor) {
  for (IBeleg* folgender : folgende) {
    folgender->SetVorgaengerBelegId(davor);
    folgender->AktualisiereStatusDaten();
    vorgang.UpdateBeleg(folgender->GetKid(), folgender);
  }
}

// All pieces that it has or shows from others, and those that have gone on
std::unordered_set<Y_ID> GetBewegte(const IBeleg& beleg) {
  std::unordered_set<Y_ID> stuecke;
  ForEachZeile(beleg, [&](const auto& zeile) {
    for (const Y_StueckStatus& stueck : zeile.GetPosState()->GetConstIterator()) {
      if (!stueck.GetVorgKid().IsNull()) stuecke.insert(stueck.GetVorgKid().ToKid());
      if (stueck.IsUebergeben()) stuecke.insert(stueck.GetKid());
    }
  });
  return stuecke;
}

// Stored documents between which pieces have moved, as those of a deleted one have: these are where they were once all
// that have changed are as they were stored. False, which is reported: one cannot be read for the moment.
using Staende = std::vector<std::pair<Ref*, std::unique_ptr<Ref>>>;
bool ReadStaende(const Y_VkVorgang& vorgang, const Y_VorgangRef1ToNBelege& belege, Staende& staende) {
  const Y_AnswerScope answers;
  bool bewegt = belege.HasDeleted();
  for (int index = 0; Ref* const ref = belege.pElement(index); ++index) {
    if (!ref->IsChanged() || !ref->IsRefObjectPresent()) continue;
    auto stand = ref->CreateUngelesene();
    const IBeleg* const beleg = stand->GetObj(&vorgang);
    if (!answers.AreCompleteOrReport()) return false;
    if (!beleg) continue;
    bewegt = bewegt || GetBewegte(*ref->GetObj(&vorgang)) != GetBewegte(*beleg);
    staende.emplace_back(ref, std::move(stand));
  }
  if (!bewegt) staende.clear();
  return true;
}

// One that was deleted since the last save has given its pieces back, and others may have them by now: what it came
// from has changed.
bool CanComeBack(const Ref& geloeschter, const Y_Kid_Set& vorgaenger, const Y_VorgangRef1ToNBelege& belege) {
  const auto istGeaendert = [&](const Y_ID& kid) {
    const Ref* const ref = belege.pFindStatus(kid);
    return ref && ref->IsChanged();
  };
  const bool gibtZurueck = Y_BelegArtInfo::Get(geloeschter.GetBelegArt()).features.Has(Y_BelegFeature::RueckUebergabe);
  return !gibtZurueck || std::ranges::none_of(vorgaenger, istGeaendert) ||
         YReportError(L"ERR_LUMO_BELEG_HAT_ZURUECKGEGEBEN", {geloeschter.GetBelegNummer()});
}
}  // namespace

Y_VorgangRef1ToNBelege& Y_VkVorgang::BelegeForChange() {
  if (!m_belege.IsChanged()) m_abrechnungsArtBefore = m_daten.abrechnungsArt;
  return m_belege;
}

bool Y_VkVorgang::NoteBelegeChanged() {
  m_stubDataAffected = true;
  return AktualisiereVorgangStatus();
}

bool Y_VkVorgang::InsertBeleg(std::unique_ptr<IBeleg> neu, bool doAfterInsert) {
  IBeleg* const beleg = neu.get();
  if (!beleg) return false;
  // A copy with its original's id: the next save would fail, and deleting it would delete the original.
  if (YFindRef(*this, beleg->GetKid())) return YReportError(L"YSTORE_ERR_EXISTS", {beleg->GetBelegNummer()});
  const Ref* const geloeschter = m_belege.pFindStatus(beleg->GetKid());
  if (geloeschter && !CanComeBack(*geloeschter, beleg->GetVorgaengerBelegIds(), m_belege)) return false;
  doAfterInsert = doAfterInsert && !HasDefaults(*beleg);
  // Positions are priced and taxed as their document says, which it does not before it has its defaults.
  if (doAfterInsert && beleg->ContainsPositionen())
    return YReportError(L"ERR_LUMO_BELEG_VOR_EINFUEGEN_GEFUELLT", {beleg->GetBelegArt().GetT()});
  beleg->SetOwner(this);
  BelegeForChange().AddTail(std::move(neu));
  const bool hasDefaults = !doAfterInsert || beleg->DoAfterInsert();
  if (beleg->IsTransferBeleg() && m_daten.transferNummer.IsNull()) {
    m_daten.transferNummer = beleg->IsInTransferBeleg() ? beleg->GetInTransferBeleg()->GetTransferNummer()
                                                        : X_String(Y_VorgangManager::CreateVorgangTransferId(this));
  }
  if (beleg->IsHauptAuftrag()) m_daten.abrechnungsArt = GetStdAbrechnungsArt();
  return NoteBelegeChanged() && hasDefaults;
}

bool Y_VkVorgang::BindBeleg(const Y_ID& kid) {
  if (const Ref* const ref = m_belege.pFindStatus(kid);
      ref && ref->IsDeleted() && !CanComeBack(*ref, ref->CreateUngelesene()->GetVorgaengerIds(this), m_belege))
    return false;
  if (!m_belege.AddInitialBelegRef(kid)) return false;
  GetBeleg(kid);  // an id alone does not tell its kind, and who looks for an invoice would miss it
  return NoteBelegeChanged();
}

bool Y_VkVorgang::MarkUpdated(const Y_ID& kid, const IBeleg* beleg) {
  Y_ListPos pos;
  return beleg && m_belege.pFindKey(kid, pos) && BelegeForChange().UpdateAt(pos, beleg);
}

void Y_VkVorgang::MarkGeaendert(IBeleg& beleg) {
  Y_ListPos pos;
  if (m_belege.pFindKey(beleg.GetKid(), pos) == &beleg && !m_belege.pCurr(pos)->IsDamaged())
    UpdateBeleg(beleg.GetKid(), &beleg);
}

// The documents were changed in place: the list only has to name as many.
bool Y_VkVorgang::UpdateBelege(const Y_Kid_Array& kids, Y_BelegListe& belege) {
  for (int i = 0; i < kids.Anzahl(); ++i) {
    const Y_ID& kid = kids[std::size_t(i)];
    if (!belege.pElement(i) || !MarkUpdated(kid, GetBeleg(kid))) return false;
  }
  return NoteBelegeChanged();
}

bool Y_VkVorgang::DeleteBeleg(const Y_ID& kid) {
  Y_ListPos pos;
  IBeleg* const beleg = m_belege.pFindKey(kid, pos);
  const bool istNeu = beleg && m_belege.pCurr(pos)->IsInserted();
  if (!beleg) return false;
  const Y_AnswerScope answers;
  const std::vector<IBeleg*> folgende = GetFolgende(*this, *beleg, istNeu);
  if (!answers.AreCompleteOrReport()) return false;
  YCheckErstattungGeloescht(*beleg);
  YCheckNeuGeschriebeneGeloescht(*beleg);
  YCheckFestbetraegeGeloescht(*beleg);
  if (!GibAllesZurueck(*this, *beleg, istNeu)) return false;
  const bool istHauptAuftrag = beleg->IsHauptAuftrag();
  const X_Id davor = beleg->GetVorgaengerBelegId();
  BelegeForChange().RemoveAt(pos);
  if (!davor.IsNull()) CloseKette(*this, folgende, davor);
  if (istHauptAuftrag) m_daten.abrechnungsArt = Y_AtVorgangAbrechnungsArt::SingleGp();
  return NoteBelegeChanged();
}

bool Y_VkVorgang::RejectChangesBelege() {
  if (!m_belege.IsChanged()) return true;
  const Y_AtVorgangAbrechnungsArt abrechnungsArt = m_abrechnungsArtBefore.value_or(m_daten.abrechnungsArt);
  // What new ones have taken is open again, and the others keep what else was changed in them. The last rest on the
  // first.
  Y_ListPos pos;
  while (const Ref* const ref = m_belege.pPrev(pos))
    if (ref->IsInserted() && !DeleteBeleg(Y_ID(ref->GetKid()))) return false;
  Staende staende;
  if (!ReadStaende(*this, m_belege, staende)) return false;
  m_daten.abrechnungsArt = abrechnungsArt;
  return m_belege.RejectChanges() && AktualisiereVorgangStatus() && std::ranges::all_of(staende, [&](auto& stand) {
           return stand.first->ReloadByObject(this, stand.second.get());
         });
}
