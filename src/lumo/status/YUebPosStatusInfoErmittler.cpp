#include "lumo/status/YUebPosStatusInfoErmittler.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPositionsStatus.h"

namespace {

// The kinds of documents in which the successors of a position are looked for: of the examined one, or of one that
// was found on the way. A main order has some only on the way from its quote: examined itself it ends the way, as
// production orders, contracts and credit notes do.
std::vector<Y_AtVKBelegArt> GetNachfolgerArten(const IBeleg& beleg, bool examined) {
  using A = Y_AtVKBelegArt;
  std::vector<A> arten;
  if (beleg.IsAuftrag())
    arten = {A::Lieferschein(), A::BetriebsAuftrag(), A::Rechnung(), A::TeilRechnung(), A::SchlussRechnung()};
  else if (beleg.IsTeilRechnung()) arten = {A::TeilRechnung(), A::SchlussRechnung()};
  else if (beleg.IsHauptAuftrag() && !examined) return {A::Auftrag()};
  else if (!examined) return {};
  else if (beleg.IsAngebot()) return {A::HauptAuftrag(), A::Auftrag()};
  else if (beleg.IsLieferschein()) arten = {A::Rechnung(), A::TeilRechnung(), A::SchlussRechnung()};
  else if (!beleg.IsRechnung() && !beleg.IsSchlussRechnung()) return {};
  if (examined) arten.push_back(A::Gutschrift());
  if (beleg.IsAuftrag()) arten.push_back(A::Vertrag());
  return arten;
}

}  // namespace

bool Y_UebPosStatusInfo::IsCurrent() const { return m_Art == Y_UebPosStatusInfoErmittler::Current; }
bool Y_UebPosStatusInfo::IsVorgaenger() const { return m_Art == Y_UebPosStatusInfoErmittler::Vorgaenger; }
bool Y_UebPosStatusInfo::IsNachfolger() const { return m_Art == Y_UebPosStatusInfoErmittler::Nachfolger; }

bool Y_UebPosStatusInfoErmittler::DoWork() {
  const IBeleg* beleg = m_position && m_position->GetPosState() ? m_position->GetBeleg() : nullptr;
  if (!beleg || !beleg->GetVorgang()) return false;
  m_vorgang = beleg->GetVorgang();
  m_liste.RemoveAll();
  m_gelistet = {m_position};
  m_liste.AddTail(CreateUebPosStatusInfo(Current, *beleg, *m_position));
  m_direction = Vorgaenger;
  if (!VisitVorgaengerOf(*m_position)) return false;
  m_direction = Nachfolger;
  // What is billed through a delivery note names the position of the order.
  const bool viaAuftrag = beleg->IsLieferschein() && YIsBestellt(*m_position);
  const IBeleg* const auftrag = viaAuftrag ? m_vorgang->GetBeleg(m_position->GetVorgaengerBelegId()) : nullptr;
  m_auftrag = auftrag || !beleg->IsAuftrag() ? auftrag : beleg;
  if (m_auftrag) RememberStuecke(*m_auftrag);
  return VisitNachfolgerOf(viaAuftrag ? m_position->GetVorgaengerPosId() : m_position->GetKid(),
                           auftrag ? *auftrag : *beleg, GetNachfolgerArten(*beleg, true));
}

// An invoice names the pieces of the order behind a delivery note, or those of its main order.
void Y_UebPosStatusInfoErmittler::RememberStuecke(const IBeleg& auftrag) {
  m_stuecke.clear();
  const auto remember = [&](const Y_StueckStatus& stueck) {
    m_stuecke.insert(stueck.GetKid());
    if (stueck.IsAusVorgUebernommen()) m_stuecke.insert(stueck.GetVorgKid().ToKid());
  };
  std::ranges::for_each(m_position->GetPosState()->GetConstIterator(), remember);
  const IPositionEntry* const bestellte = auftrag.GetPositionsDaten()->pFindPosition(m_position->GetVorgaengerPosId());
  if (!bestellte || !bestellte->GetPosState()) return;
  for (const Y_StueckStatus& stueck : bestellte->GetPosState()->GetConstIterator())
    if (m_stuecke.contains(stueck.GetKid())) remember(stueck);
}

// The order may have had other deliveries, and the main order other call-offs, with invoices of their own. Where one
// bills several, a credit note names its pieces. The pieces of the oldest records name none: their position decides.
bool Y_UebPosStatusInfoErmittler::HatStueckeDavon(const IPositionEntry& nachfolger, bool nenntPosition) {
  if (!nachfolger.GetPosState()) return false;
  const auto& stuecke = nachfolger.GetPosState()->GetConstIterator();
  const bool nurPosition = nenntPosition && std::ranges::none_of(stuecke, &Y_StueckStatus::IsAusVorgUebernommen);
  bool hat = nurPosition;
  for (const Y_StueckStatus& stueck : stuecke) {
    const bool davon = stueck.IsAusVorgUebernommen() && m_stuecke.contains(stueck.GetVorgKid().ToKid());
    if (!davon && !nurPosition) continue;
    m_stuecke.insert(stueck.GetKid());
    hat = true;
  }
  return hat;
}

bool Y_UebPosStatusInfoErmittler::VisitVorgaengerOf(const IPositionEntry& position) {
  IBeleg* beleg = m_vorgang->GetBeleg(position.GetVorgaengerBelegId());
  m_gesucht = position.GetVorgaengerPosId();
  return !beleg || beleg->Visit(*this);
}

bool Y_UebPosStatusInfoErmittler::VisitNachfolgerOf(const Y_ID& position, const IBeleg& quelle,
                                                    std::span<const Y_AtVKBelegArt> arten) {
  for (const Y_AtVKBelegArt& art : arten)
    for (IBeleg* beleg : YGetBelege(*m_vorgang, art)) {
      // The whole chain has the position; only the next link follows this one.
      if (quelle.IsTeilRechnung() && !beleg->IsGutschrift() && beleg->GetVorgaengerBeleg() != &quelle) continue;
      m_gesucht = position;
      m_quelle = &quelle;
      if (!beleg->Visit(*this)) return false;
    }
  return true;
}

bool Y_UebPosStatusInfoErmittler::VisitBeleg(IBeleg& beleg) {
  if (beleg.IsAbschlagsZahlung() || beleg.IsBuergschaftsRechnung() || beleg.IsLeistungsVerzeichnis() ||
      beleg.IsLvAbrechnung())
    return true;
  return m_vorgang && (m_direction == Vorgaenger ? ListVorgaenger(beleg) : ListNachfolger(beleg));
}

// A quote ends the way, and is listed whatever its status.
bool Y_UebPosStatusInfoErmittler::ListVorgaenger(const IBeleg& beleg) {
  const IPositionEntry* const position = beleg.GetPositionsDaten()->pFindPosition(m_gesucht);
  if (!position || !m_gelistet.insert(position).second || (!beleg.IsAngebot() && !position->GetPosState())) return true;
  m_liste.AddHead(CreateUebPosStatusInfo(Vorgaenger, beleg, *position));
  return beleg.IsAngebot() || VisitVorgaengerOf(*position);
}

bool Y_UebPosStatusInfoErmittler::ListNachfolger(const IBeleg& beleg) {
  const Y_ID gesucht = m_gesucht;  // the visits below change both
  const IBeleg& quelle = *m_quelle;
  for (const IPositionEntry* position : *beleg.GetPositionsDaten()) {
    if (position->GetStueck() == 0) continue;  // taken with the rest of its document, when it was billed already
    if (!(beleg.IsGutschrift() ? IsGutgeschrieben(*position) : IsNachfolger(*position, gesucht, quelle)) ||
        !m_gelistet.insert(position).second)
      continue;
    m_liste.AddTail(CreateUebPosStatusInfo(Nachfolger, beleg, *position));
    if (!VisitNachfolgerOf(position->GetKid(), beleg, GetNachfolgerArten(beleg, false))) return false;
  }
  return true;
}

// An invoice for a main order names the position there, also for what was split since. Who bills what a delivery has on
// top of its order names the delivery.
bool Y_UebPosStatusInfoErmittler::IsNachfolger(const IPositionEntry& position, const Y_ID& gesucht,
                                               const IBeleg& quelle) {
  const bool genannt = position.GetVorgaengerPosId() == gesucht;
  const bool zusatz = position.GetVorgaengerBelegId() == m_position->GetBeleg()->GetKid();
  return (zusatz || !YIsFromTwin(position, quelle)) && (m_auftrag ? HatStueckeDavon(position, genannt) : genannt);
}

// The lines of its invoice are listed before.
bool Y_UebPosStatusInfoErmittler::IsGutgeschrieben(const IPositionEntry& position) {
  const IBeleg* const rechnung = m_vorgang->GetBeleg(position.GetVorgaengerBelegId());
  const Y_PosTab* const zeilen = rechnung ? rechnung->GetPositionsDaten() : nullptr;
  return zeilen && m_gelistet.contains(zeilen->pFindPosition(position.GetVorgaengerPosId())) &&
         (!m_auftrag || HatStueckeDavon(position, true));
}

std::unique_ptr<Y_UebPosStatusInfo> Y_UebPosStatusInfoErmittler::CreateUebPosStatusInfo(
    At_Direction direction, const IBeleg& beleg, const IPositionEntry& position) const {
  auto step = std::make_unique<Y_UebPosStatusInfo>();
  step->SetArt(direction);
  step->SetBelegArt(beleg.GetBelegArt());
  step->SetBelegNummer(beleg.GetBelegNummer());
  step->SetPosId(position.GetKid());
  step->SetPosNbr(position.GetPosNbr().ToString());
  step->SetStueck(direction == Current      ? position.GetStueck()
                  : direction == Vorgaenger ? position.GetInNachfolgerUebernommeneStkZahl()
                                            : position.GetAusVorgaengerUebernommeneStkZahl());
  return step;
}
