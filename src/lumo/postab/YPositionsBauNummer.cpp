/*
 * Manages the construction numbers that the pieces of a position bear, where an entry stands for a
 * single piece or for a range. The entries tell their kind and describe and compare their pieces;
 * the container finds, adds, replaces and removes them. What the container does to its list keeps
 * to the order in m_sort, which Sort() alone changes.
 */
#include "lumo/postab/YPositionsBauNummer.h"

#include "platform/calc/YAufmassData.h"
#include "platform/screen/YResource.h"

// ---- One entry

const Y_BauNummerEinzelEintrag* Y_BauNummerEintrag::GetEinzelEintrag() const {
  // The kind is read from the real type of the object and stored nowhere; IsEinzelEintrag() relies
  // on this cast too.
  return dynamic_cast<const Y_BauNummerEinzelEintrag*>(this);
}

Y_BauNummerEinzelEintrag* Y_BauNummerEintrag::GetEinzelEintrag() {
  return dynamic_cast<Y_BauNummerEinzelEintrag*>(this);
}

const Y_BauNummerBereichEintrag* Y_BauNummerEintrag::GetBereichEintrag() const {
  return dynamic_cast<const Y_BauNummerBereichEintrag*>(this);
}

Y_BauNummerBereichEintrag* Y_BauNummerEintrag::GetBereichEintrag() {
  return dynamic_cast<Y_BauNummerBereichEintrag*>(this);
}

bool Y_BauNummerEintrag::CheckStkNrAssignment(const Y_BauNummerEintrag* other, Y_Error& error) const {
  if (!other) return false;
  const auto hat = [](const Y_BauNummerEintrag& eintrag, int stkNr) {
    return eintrag.GetStkNr() <= stkNr && stkNr <= eintrag.GetStkNrBis();
  };
  // Two ranges that overlap share at least one of their four ends, so the pieces between need no
  // test. For 2 to 8 against 4 to 5, piece 4 lies in both and is reported. This holds while the
  // first piece of a range is not above its last, as the constructor arranges it; the setters
  // store what they get.
  for (const int stkNr : {other->GetStkNr(), other->GetStkNrBis(), GetStkNr(), GetStkNrBis()}) {
    if (!hat(*this, stkNr) || !hat(*other, stkNr)) continue;
    error.AddTailErrKey(L"ERF_ERR_BAUNUMMER_STK_ASSIGNMENT_VIOLATION", {MakeString(stkNr)});
    error.HandleErrors();
    return false;
  }
  return true;
}

Y_LStringW Y_BauNummerEinzelEintrag::GetStueckZuordnungsBeschreibung() const {
  return YTextOf(L"BAUNR_EINZEL_BESCHREIBUNG", {MakeString(m_stkNr)});
}

Y_LStringW Y_BauNummerBereichEintrag::GetStueckZuordnungsBeschreibung() const {
  return YTextOf(L"BAUNR_BEREICH_BESCHREIBUNG", {MakeString(m_von), MakeString(m_bis)});
}

std::unique_ptr<Y_BauNummerEintrag> Y_BauNummerEinzelEintrag::CreateCopy() const {
  return std::make_unique<Y_BauNummerEinzelEintrag>(*this);
}

std::unique_ptr<Y_BauNummerEintrag> Y_BauNummerBereichEintrag::CreateCopy() const {
  return std::make_unique<Y_BauNummerBereichEintrag>(*this);
}

// ---- Those of a position

Y_BauNummerEintrag* Y_PositionsBauNummer::GetPosBauNummerEntry(const Y_ID& kid) const {
  return m_eintraege.pFind(&Y_BauNummerEintrag::GetKid, kid);
}

Y_BauNummerEintrag* Y_PositionsBauNummer::GetPosBauNummerEntry(const Y_LStringW& bauNummer) const {
  return m_eintraege.pFindNCString(&Y_BauNummerEintrag::GetBauNummer, bauNummer);
}

bool Y_PositionsBauNummer::InsertPosBauNummerEntry(std::unique_ptr<Y_BauNummerEintrag> eintrag) {
  // The comparison must be the one that Sort() uses for the same mode, as the place is sought in a
  // list already in that order.
  if (m_sort == SortByStkNr) return m_eintraege.AddSorted(std::move(eintrag), &Y_BauNummerEintrag::GetStkNr);
  return m_eintraege.AddSorted(std::move(eintrag), &Y_BauNummerEintrag::GetBauNummer, Y_LessNoCase());
}

bool Y_PositionsBauNummer::UpdatePosBauNummerEntry(const Y_ID& kid, std::unique_ptr<Y_BauNummerEintrag> eintrag) {
  // The new entry is tested first, so that a null one does not cost the old entry. Removing and
  // inserting, instead of exchanging in place, puts it where its number or piece belongs.
  return eintrag && DeletePosBauNummerEntry(kid) && InsertPosBauNummerEntry(std::move(eintrag));
}

bool Y_PositionsBauNummer::DeletePosBauNummerEntry(const Y_ID& kid) {
  Y_ListPos pos;
  return m_eintraege.pFind(&Y_BauNummerEintrag::GetKid, kid, pos) && m_eintraege.RemoveAt(pos);
}

bool Y_PositionsBauNummer::ResetPosBauNummerEntry(const Y_ID& kid) {
  Y_BauNummerEintrag* const eintrag = GetPosBauNummerEntry(kid);
  if (eintrag) eintrag->SetBauNummer({});
  // The emptied text may belong elsewhere when the list is ordered by texts, so the current order
  // is established again.
  return eintrag && Sort(m_sort);
}

bool Y_PositionsBauNummer::Sort(int mode) {
  if (mode == SortByStkNr) m_eintraege.Sort(&Y_BauNummerEintrag::GetStkNr);
  else if (mode == SortByBauNummer) m_eintraege.Sort(&Y_BauNummerEintrag::GetBauNummer, Y_LessNoCase());
  else return false;
  // Reached with the two known modes only; any other has returned before, with list and mode
  // unchanged.
  m_sort = At_Sort(mode);
  return true;
}

bool Y_PositionsBauNummer::ImportFromAufmass(const Y_AufmassPosData& daten, Y_Error&) {
  const At_Sort bisher = m_sort;
  // Entry and measured element are matched by index, so the entries must stand in the order of
  // their pieces. With a range 1 to 3 and a single piece 4, the range takes element 0 and the
  // single piece element 1.
  Sort(SortByStkNr);
  // The shorter side ends the loop: with three entries and two elements the third keeps its
  // number, as does an entry whose element has none.
  for (int i = 0; i < std::min(GetAnzahl(), daten.Stuecke.Anzahl()); ++i)
    if (const X_String& bauNummer = daten.Stuecke[std::size_t(i)].BauNummer; !bauNummer.IsNull())
      m_eintraege.pElement(i)->SetBauNummer(bauNummer.GetValue());
  // The texts have changed, so a list that was ordered by them has to be sorted anew and not just
  // put back.
  return Sort(bisher);
}
