// A position whose pieces came back different: each changed piece becomes a position of its own behind it, the last
// piece first. The position itself keeps what did not change, or else takes the measures of its first piece.
#include "lumo/agreements/YGeaendertePositionen.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/managers/YTechnikSaetze.h"
#include "lumo/measurement/YAufmassDatenEinleser.h"
#include "lumo/measures/YArtikelMenge.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/settlement/YKonstruktionsPreise.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YDouble.h"
#include "platform/core/YStepLog.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IEinheit.h"

using Einleser = Y_AufmassDatenEinleser;
using Status = Y_PositionsStatusManager;

namespace {
// While it lives, positions split off get no number of the architect, and behind the last position "7" they become
// "7.1" and "7.2" rather than "8" and "9".
class SplittNummerierung {
 public:
  SplittNummerierung(Y_PosTab& posTab, Y_ListPos pos)
      : m_posTab(posTab),
        m_lvModus(posTab.DeactivateLvNbrManager()),
        m_modus(posTab.GetPosNbrManager()->GetInkrMode()) {
    if (m_modus != InkrAus && posTab.IsLastPosNbr(pos))
      // the level below its own: ~1 is -2
      posTab.ChangePosNrInkrMode(At_PosNrInkrMode(~posTab.pCurr(pos)->GetPosNbr().GetLevel()));
  }
  SplittNummerierung(const SplittNummerierung&) = delete;
  ~SplittNummerierung() {
    m_posTab.ActivateLvNbrManager(m_lvModus);
    m_posTab.ActivatePosNbrManager(m_modus);
  }

 private:
  Y_PosTab& m_posTab;
  const At_PosNrInkrMode m_lvModus, m_modus;
};

std::vector<double> GetMasse(const Y_KonstruktionsEntry& position) {
  std::vector<double> masse;
  const auto add = [&](const IPosTabEntry& entry) {
    for (const IMass* const mass : entry.GetArtikelMenge().GetEinzelMengen())
      masse.push_back(mass->GetMenge().GetValue());
  };
  add(position);  // a shutter may have kept its old ones when the window got new ones
  for (const Y_AnbauEntry* const anbau : position.GetAnbauten()) add(*anbau);
  return masse;
}

Y_Kid_Array Nur(const Y_AufmassStkData& stueck) { return Y_Kid_Array{stueck.StueckId.ToKid()}; }

// The pieces do not know of their purchase, but those of the purchase order know them.
std::set<Y_ID> FindBestellte(const IBeleg* beleg) {
  std::set<Y_ID> bestellte;
  if (!beleg || !beleg->GetVorgang()) return bestellte;
  for (const IBeleg* bestellung : YGetBelege(*beleg->GetVorgang(), Y_AtVKBelegArt::AusgehendeBestellung()))
    for (const IPositionEntry* position : *bestellung->GetPositionsDaten())
      if (position->GetPosState() && position->GetVorgaengerBelegId() == beleg->GetKid())  // a copy has the same pieces
        for (const Y_StueckStatus& stueck : position->GetPosState()->GetConstIterator())
          bestellte.insert(stueck.GetVorgKid().ToKid());
  return bestellte;
}

// A sill of 1.10 m, say, or a shutter that was drawn for itself; not the number of its handles
bool HasZubehoerMitEigenenMassen(const IPositionEntry& position) {
  return std::ranges::any_of(*position.GetZubehoerListe(), [](const IZubehoerEntry* zubehoer) {
    const Y_ArtikelMenge& menge = zubehoer->GetArtikelMenge();
    const IEinheit* const einheit = menge.GetEinheit(Y_ArtikelMenge::OriginalEinheit);
    return zubehoer->IsTechnikZubehoerEntry() ||
           (menge.IsMengenHandeingabeActive() && einheit && !einheit->IsStueckKompatibel());
  });
}

// Its pieces are billed as positions of the main order, which do not follow a change here.
bool IsBilledByHauptAuftrag(const IPositionEntry& position) {
  const IBeleg* const beleg = position.GetBeleg();
  return beleg && YIsUeberHauptAuftragBerechnet(*beleg) && position.GetVorgaengerBelegArt().IstHauptAuftrag();
}

bool Put(IPositionEntry& position, std::unique_ptr<Y_PositionsStatus> status) {
  return status && position.SetState(std::move(status));
}

// The tool does not know what the office has noted, but it tells its own notes again with each file.
void ExtendNotiz(IPositionEntry& position, const Y_LStringW& notiz) {
  const Y_LStringW umbruch = IPosTabEntry::GetNotizNewLineText(), bisher = position.GetNotiz(umbruch);
  const auto zeilen = [&](const Y_LStringW& text) { return std::wstring(umbruch + text + umbruch); };
  if (notiz.IsEmpty() || zeilen(bisher).find(zeilen(notiz)) != std::wstring::npos) return;
  position.SetNotiz(bisher.IsEmpty() ? notiz : bisher + umbruch + notiz, umbruch);
}

bool HasMasse(const IPositionEntry& position, const Y_AufmassStkData& stueck) {
  Y_Menge breite, hoehe;
  return position.GetArtikelMenge().GetPreisTabellenZugriffsMasse(breite, hoehe) &&
         AreDoublesEqual(breite.GetValue(), stueck.Breite.GetValue()) &&
         AreDoublesEqual(hoehe.GetValue(), stueck.Hoehe.GetValue());
}

// They are all that the position has; or one of them may not leave it, and was measured as ordered.
bool CanStay(const IPositionEntry& position, const Y_AufmassStkData& stueck,
             const std::vector<const Y_AufmassStkData*>& gleiche) {
  std::set<Y_ID> kids{stueck.StueckId.ToKid()};
  for (const Y_AufmassStkData* gleiches : gleiche) kids.insert(gleiches->StueckId.ToKid());
  const auto& eigene = position.GetPosState()->GetConstIterator();
  const auto gemessen = [&](const Y_StueckStatus& eigenes) { return kids.contains(eigenes.GetKid()); };
  const auto gebunden = [&](const Y_StueckStatus& eigenes) { return gemessen(eigenes) && !eigenes.IsSplittbar(); };
  return std::ranges::all_of(eigene, gemessen) || (std::ranges::any_of(eigene, gebunden) && HasMasse(position, stueck));
}
}  // namespace

bool Einleser::ProcessUpdatePosition(Y_PosTab& posTab, const Posten& posten) {
  Y_ListPos pos;
  IPositionEntry* const position = FindPosition(posTab, posten, pos);
  if (!position) return false;
  auto* const konstruktion = dynamic_cast<Y_KonstruktionsEntry*>(position);
  bool ok = konstruktion && konstruktion->GetPosState();
  if (ok) {
    const SplittNummerierung nummerierung(posTab, pos);
    Aenderung aenderung{posTab, *konstruktion, pos, pos};
    ok = ProcessStuecke(aenderung, posten);
    const bool geleert = position->GetStueck() == 0 && !posten.Stuecke.IsEmpty();  // by the deleted pieces of the file
    ok &= geleert ? posTab.RemoveAt(pos) : posTab.UpdateAt(pos, position);
  }
  ProcessAddDataRefs(posten);
  if (!ok && !HasToAbort()) GetError().AddTailErrKey(L"ERF_ERR_AUFMASS_POS_UPDATE", {posten.Nummer, posten.Key});
  return ok;
}

// The deleted pieces go first, so that the others know whether the position is theirs alone.
bool Einleser::ProcessStuecke(Aenderung& aenderung, const Posten& posten) {
  bool ok = true;
  for (const Stueck& stueck : posten.Stuecke)
    if (stueck.Aktion.IsDeleted()) ok &= !HasToAbort() && ProcessDeleteForEinzelStueck(aenderung.Position, stueck);
  Stuecke gleiche;  // merged into the changed one before them in the file, which is looked at next
  for (int nummer = posten.GetAufmassAnzahl(); nummer > 0; --nummer) {
    if (HasToAbort()) return false;
    ReportProgress(nummer, posten.GetStk());
    const Stueck& stueck = posten.Stuecke[nummer - 1];
    if (stueck.Aktion.IsMerged()) gleiche.push_back(&stueck);
    if (stueck.Aktion.IsChanged()) ok &= ProcessUpdateForEinzelStueck(aenderung, stueck, gleiche);
    if (stueck.Aktion.IsInserted()) ProcessInsertForEinzelStueck(aenderung.Position);
    if (stueck.Aktion.IsChanged() || stueck.Aktion.IsInserted()) gleiche.clear();
  }
  return ok;
}

void Einleser::ReportProgress(int stueck, int anzahl) const {
  if (!GetWorkerThread()) return;
  const Y_LStringW text = YTextOf(L"LUMO_PROCESS_SPLITT_POS", {MakeString(stueck), MakeString(anzahl)});
  Y_YappfwModulHelper::ReportUnpredictableThreadMsg({}, GetWorkerThread(), text);
}

bool Einleser::ProcessUpdateForEinzelStueck(Aenderung& aenderung, const Stueck& stueck, const Stuecke& gleiche) {
  Y_KonstruktionsEntry& position = aenderung.Position;
  Y_Error gruende;
  Y_KonstruktionsEntry* ziel = nullptr;
  if (!CanStay(position, stueck, gleiche)) ziel = CreateSplittEntry(aenderung, stueck, gruende);
  else if (TakeStueck(position, stueck)) ziel = &position;
  if (!ziel) return YFail(GetError(), L"ERF_HINT_POS_SPLITT_INCOMPLETE", {}, gruende);
  bool ok = true;
  for (const Stueck* gleiches : gleiche) ok &= ProcessMergeForEinzelStueck(position, *ziel, *gleiches);
  return (ziel == &position || gleiche.empty() || aenderung.PosTab.UpdateAt(aenderung.Letzte, ziel)) && ok;
}

// A piece that cannot take its measures goes back to its position.
Y_KonstruktionsEntry* Einleser::CreateSplittEntry(Aenderung& aenderung, const Stueck& stueck, Y_Error& error) {
  if (!CheckStueck(aenderung.Position, stueck, true)) return nullptr;
  std::unique_ptr<Y_PositionsStatus> vorher = aenderung.Position.GetPosState()->CreateCopy();
  std::unique_ptr<IPositionEntry> neu;
  Y_KonstruktionsEntry* konstruktion = nullptr;
  const auto teile = [&] {
    neu = Y_BelegManager::SplittPosition(&aenderung.PosTab, &aenderung.Position, Nur(stueck), error);
    konstruktion = dynamic_cast<Y_KonstruktionsEntry*>(neu.get());
    return konstruktion && TakeStueck(*konstruktion, stueck);
  };
  if (!YOhneVerwaisteSaetze(teile)) {
    aenderung.Position.SetState(std::move(vorher));
    return nullptr;
  }
  const Y_ListPos davor = std::exchange(aenderung.Letzte, Y_ListPos(aenderung.Letzte.GetIndex() + 1));
  return aenderung.PosTab.InsertAfter(davor, std::move(neu)) ? konstruktion : nullptr;
}

// The statuses only hint at a piece that they do not have, and let go of one that a later document refers to.
bool Einleser::CheckStueck(const IPositionEntry& position, const Stueck& stueck, bool verlaesstSie) {
  const auto& eigene = position.GetPosState()->GetConstIterator();
  const auto eigenes = std::ranges::find(eigene, stueck.StueckId.ToKid(), &Y_StueckStatus::GetKid);
  const auto darfGehen = [&] {
    return eigenes->IsSplittbar() || (stueck.Aktion.IsDeleted() && eigenes->IsVerworfen());
  };
  if (eigenes != eigene.end() && (!verlaesstSie || darfGehen())) return true;
  if (eigenes == eigene.end()) GetError().AddTailErrKey(L"ERF_ERR_POS_STK_NOT_FOUND_KEY", {stueck.StueckId.ToString()});
  else GetError().AddTailErrKey(L"ERF_ERR_AUFMASS_STK_UEBERGEBEN", {position.GetPosNbr().ToString()});
  return false;
}

bool Einleser::TakeStueck(Y_KonstruktionsEntry& position, const Stueck& stueck) {
  if (!CheckStueck(position, stueck, false)) return false;
  auto status = Status::CreateStateAfterAufmassImport(position.GetPosState(), stueck);
  if (!status || !AdaptKonstruktionsMasse(position, stueck) || !position.SetState(std::move(status))) return false;
  ExtendNotiz(position, stueck.Notiz);
  return true;
}

bool Einleser::AdaptKonstruktionsMasse(Y_KonstruktionsEntry& position, const Stueck& stueck) {
  Y_ErrorLog log;
  const Y_KonstruktionsPreise bestellte(position);
  const std::vector<double> masse = GetMasse(position);
  const bool ok = m_aktualisierer.DoWork(&position, stueck.Breite, stueck.Hoehe, log);
  if (!ok) {
    GetError().AddTailErrKey(L"ERR_KANN_NICHT_AUSGEWERTET_WERDEN");
  } else if (std::ranges::equal(GetMasse(position), masse, &AreDoublesEqual)) {
    bestellte.Restore();  // what is measured as ordered costs what it did, whatever the price lists say by now
  } else {
    if (!m_bestellte) m_bestellte = FindBestellte(position.GetBeleg());
    const auto istFrei = [&](const Y_StueckStatus& eigenes) {
      return !m_bestellte->contains(eigenes.GetKid()) && (eigenes.IsVerworfen() || eigenes.IsSplittbar());
    };
    if (!std::ranges::all_of(position.GetPosState()->GetConstIterator(), istFrei)) {
      AddHinweis(L"ERF_HINT_AUFMASS_FOLGEBELEGE", position);
      YNoteGehoert(position);
    }
    if (IsBilledByHauptAuftrag(position)) AddHinweis(L"ERF_HINT_AUFMASS_HAUPTAUFTRAG", position);
    if (bestellte.HasVereinbarteVerloren()) AddHinweis(L"ERF_HINT_AUFMASS_PREIS", position);
    if (position.GetTextBasis().IstHandeingabe()) AddHinweis(L"ERF_HINT_AUFMASS_TEXT", position);
    if (HasZubehoerMitEigenenMassen(position)) AddHinweis(L"ERF_HINT_AUFMASS_ZUBEHOER", position);
  }
  return YEndStep(ok, log, GetError());
}

// Both statuses are made before one is set: a piece is never in two positions, or in none.
bool Einleser::ProcessMergeForEinzelStueck(IPositionEntry& quelle, IPositionEntry& ziel, const Stueck& stueck) {
  if (!CheckStueck(quelle, stueck, &ziel != &quelle)) return false;
  auto status = Status::CreateStateAfterAufmassImport(quelle.GetPosState(), stueck);
  if (status && &ziel != &quelle) {
    auto rest = Status::CreateStateForSrcAfterSplit(quelle.GetPosState(), Nur(stueck));
    status = Status::CreateStateForDestAfterSplit(status.get(), Nur(stueck));  // as the pieces that it joins came
    status = Status::CreateStateForMerge(ziel.GetPosState(), status.get(), Nur(stueck));
    if (!status || !Put(quelle, std::move(rest))) return false;
  }
  if (!Put(ziel, std::move(status))) return false;
  ExtendNotiz(ziel, stueck.Notiz);
  return true;
}

bool Einleser::ProcessDeleteForEinzelStueck(IPositionEntry& position, const Stueck& stueck) {
  return CheckStueck(position, stueck, true) &&
         Put(position, Status::CreateStateAfterDecreasingStkZahl(position.GetPosState(), Nur(stueck)));
}

// A position cannot be given further pieces from the site; the user is told, and the import goes on.
void Einleser::ProcessInsertForEinzelStueck(const IPositionEntry& position) {
  AddHinweis(L"ERF_HINT_AUFMASS_STUECK", position);
}
