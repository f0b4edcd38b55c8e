/*
 * Matches the pieces in a measured file with those in a position table. The constructor first
 * replaces the ids in the caller's list by the table's own and then, unless the file was imported
 * before, uses them to collect the positions that the file does not know. TakeGleiche uses these
 * up, and SplitByPositionen relies on the replaced ids to spread an item over the positions where
 * its pieces stand now.
 */
#include "lumo/measurement/YAufmassZuordnung.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YPositionsStatus.h"
#include "platform/calc/YBelegAufmass.h"

using Zuordnung = Y_AufmassZuordnung;

namespace {
// Any other key may be counted, and two tools would both begin with "1".
bool IsGuid(std::wstring_view key) {
  const auto istZiffer = [](wchar_t c) {
    return std::wstring_view(L"0123456789abcdefABCDEF").find(c) != std::wstring_view::npos;
  };
  const auto istTeil = [&](wchar_t c) { return istZiffer(c) || c == L'-' || c == L'{' || c == L'}'; };
  // A GUID has 8+4+4+4+12 = 32 hexadecimal digits, here with or without hyphens and braces; "1"
  // has one digit and is refused.
  return std::ranges::count_if(key, istZiffer) == 32 && std::ranges::all_of(key, istTeil);
}

// Those that one piece of the file has: of a window that was copied on site, the new one may have that of the other.
std::set<Y_LStringW> GetEindeutigeGuids(const std::vector<Y_AufmassPosData>& alle) {
  std::set<Y_LStringW> guids, mehrfache;
  for (const Y_AufmassPosData& posten : alle)
    for (const Y_AufmassStkData& stueck : posten.Stuecke)
      if (const Y_LStringW key = stueck.FremdSystemKey.GetValue(); IsGuid(key) && !guids.insert(key).second)
        mehrfache.insert(key);
  // Erased only now: if the second occurrence removed the key at once, a third would put it in
  // again as the only one.
  for (const Y_LStringW& key : mehrfache) guids.erase(key);
  return guids;
}

// A quote does not pass it on to its order.
Y_LStringW GetToolKey(const IPositionEntry& position, const Y_StueckStatus& stueck) {
  // The walk to the quote is only for a piece with a predecessor and no key of its own. Where a
  // station on it is missing, the key is empty.
  if (stueck.HasExtSysKey() || stueck.GetVorgKid().IsNull()) return stueck.GetExtSysKeyAsString();
  const Y_VkVorgang* const vorgang = position.GetBeleg() ? position.GetBeleg()->GetVorgang() : nullptr;
  const IBeleg* const angebot = vorgang ? vorgang->GetBeleg(position.GetVorgaengerBelegId()) : nullptr;
  const Y_PosTab* const posTab = angebot ? angebot->GetPositionsDaten() : nullptr;
  const IPositionEntry* const vorher = posTab ? posTab->pFindPosition(position.GetVorgaengerPosId()) : nullptr;
  const Y_StueckStatus* const original =
      vorher && vorher->GetPosState() ? vorher->GetPosState()->FindStueck(stueck.GetVorgKid().ToKid()) : nullptr;
  return original ? original->GetExtSysKeyAsString() : Y_LStringW();
}

bool HasStueck(const IPositionEntry* position, const Y_ID& stueck) {
  return position && position->GetPosState() && position->GetPosState()->FindStueck(stueck);
}

// The position that a piece stands in; null: none has it.
const IPositionEntry* FindPosition(const Y_PosTab& posTab, const Y_ID& stueck, const IPositionEntry* vermutete) {
  // Trying the item's own position first saves the search through the table.
  if (HasStueck(vermutete, stueck)) return vermutete;
  const auto position = std::ranges::find_if(posTab, [&](const auto* eine) { return HasStueck(eine, stueck); });
  return position == posTab.end() ? nullptr : *position;
}

// The part of an item that is for one position; a new one has no pieces yet.
Y_AufmassPosData& GetTeil(std::vector<Y_AufmassPosData>& teile, const Y_AufmassPosData& posten, const X_Id& position) {
  if (const auto teil = std::ranges::find(teile, position, &Y_AufmassPosData::ItemId); teil != teile.end())
    return *teil;
  Y_AufmassPosData& neuer = teile.emplace_back(posten);
  neuer.ItemId = position;
  neuer.Stuecke.RemoveAll();
  // The reference holds until the next part is added, as the vector may then move its elements.
  return neuer;
}
}  // namespace

Zuordnung::Y_AufmassZuordnung(const Y_PosTab& posTab, const Y_BelegAufmassHeader& datei, std::vector<Posten>& alle)
    : m_posTab(posTab),
      m_vomAngebot(posTab.GetOwner() && posTab.GetOwner()->GetVorgaengerBelegIds().Contains(datei.BelegId.ToKid())) {
  UseEigeneIds(alle);
  if (!datei.Uebernommen) FindUnbekannte(alle);
}

void Zuordnung::UseEigeneIds(std::vector<Posten>& alle) const {
  const std::set<Y_LStringW> guids = GetEindeutigeGuids(alle);
  std::map<Y_ID, Y_ID> eigene;                             // by their id, and by that in the quote
  std::map<std::pair<Y_LStringW, Y_LStringW>, Y_ID> neue;  // by type and GUID
  for (const IPositionEntry* position : m_posTab) {
    if (!position->GetPosState()) continue;
    for (const Y_StueckStatus& stueck : position->GetPosState()->GetConstIterator()) {
      eigene.insert_or_assign(stueck.GetKid(), stueck.GetKid());
      // emplace does not replace, so a piece's own id wins over the same id as a predecessor.
      // Piece 8 with predecessor 3 maps 3 to 8, but if piece 3 is in the table as well, 3 stays 3
      // in either order.
      if (!stueck.GetVorgKid().IsNull()) eigene.emplace(stueck.GetVorgKid().ToKid(), stueck.GetKid());
      if (guids.empty()) continue;
      if (const Y_LStringW key = GetToolKey(*position, stueck); guids.contains(key))
        neue.emplace(std::pair(position->GetArtikelNr(), key), stueck.GetKid());
    }
  }

  for (Posten& posten : alle)
    for (Y_AufmassStkData& stueck : posten.Stuecke) {
      if (posten.Aktion.IsInserted() || !posten.ItemId.ToKid().IsValid()) {
        const auto neues = neue.find({posten.Key, stueck.FremdSystemKey.GetValue()});
        // A new item's piece is recognised only by type and GUID. If the table has none like it,
        // the id is cleared, so that the file's own is not taken for one of the table.
        stueck.StueckId = neues == neue.end() ? X_Id() : X_Id(neues->second);
      } else if (const auto eigenes = eigene.find(stueck.StueckId.ToKid()); eigenes != eigene.end()) {
        stueck.StueckId = eigenes->second;
      }
    }
}

void Zuordnung::FindUnbekannte(const std::vector<Posten>& alle) {
  std::set<Y_ID> bekannte;  // positions, and pieces that may have been split off
  for (const Posten& posten : alle) {
    bekannte.insert(posten.ItemId.ToKid());
    for (const Y_AufmassStkData& stueck : posten.Stuecke) bekannte.insert(stueck.StueckId.ToKid());
  }
  for (const IPositionEntry* position : m_posTab) {
    const auto istBekannt = [&](const Y_StueckStatus& stueck) { return bekannte.contains(stueck.GetKid()); };
    // The position's id alone would not do: a file from the quote has the quote's, while the ids
    // of its pieces have been replaced.
    if (!bekannte.contains(position->GetKid()) && position->GetPosState() &&
        std::ranges::none_of(position->GetPosState()->GetConstIterator(), istBekannt))
      m_unbekannte.emplace(position->GetArtikelNr(), position->GetVermassungsDescription());
  }
}

bool Zuordnung::TakeGleiche(const IPositionEntry& neue) {
  // Asking uses the entry up, so one position in the table accounts for at most one new one.
  return bool(m_unbekannte.extract({neue.GetArtikelNr(), neue.GetVermassungsDescription()}));
}

auto Zuordnung::SplitByPositionen(const Posten& posten) const -> std::vector<Posten> {
  if (posten.Stuecke.IsEmpty()) return {posten};
  const IPositionEntry* const eigene = m_posTab.pFindPosition(posten.ItemId.ToKid());
  std::vector<Posten> teile;
  std::optional<Y_AufmassStkData> vorbild;  // the changed piece before, and its position
  X_Id beimVorbild;
  for (Y_AufmassStkData stueck : posten.Stuecke) {
    const IPositionEntry* const position = FindPosition(m_posTab, stueck.StueckId.ToKid(), eigene);
    const bool gemessen = stueck.Aktion.IsChanged() || stueck.Aktion.IsMerged() || stueck.Aktion.IsInserted();
    if (!position && !gemessen) continue;  // it is gone already
    // A measured piece that no position has goes to the item's own; if the file is from the quote,
    // it gets no id and is dropped at the end.
    const X_Id kid = position ? X_Id(position->GetKid()) : m_vomAngebot ? X_Id() : posten.ItemId;
    // A merged piece goes by the changed one before it, which here lands in another part, so it
    // takes over the values. With piece 1 changed to 1200 x 1400 in position A and piece 2 merged
    // in B, piece 2 becomes changed with 1200 x 1400. It is then the model itself, so a merged
    // piece 3 in B stays merged.
    if (stueck.Aktion.IsMerged() && vorbild && beimVorbild != kid) {
      stueck.Aktion = vorbild->Aktion;
      stueck.Breite = vorbild->Breite;
      stueck.Hoehe = vorbild->Hoehe;
    }
    if (stueck.Aktion.IsChanged()) {
      vorbild = stueck;
      beimVorbild = kid;
    }
    GetTeil(teile, posten, kid).Stuecke.AddTail(stueck);
  }
  if (m_vomAngebot) std::erase_if(teile, [](const Posten& teil) { return teil.ItemId.IsNull(); });
  return teile;
}
