/*
 * Finds numbers for new entries and answers questions about existing ones. CreatePosNbr looks for
 * the neighbours of an entry, tries a number between them and otherwise goes on from the highest.
 * The derived classes say which list is walked (GetEntry, FindEntry), which entries share a
 * sequence (IsResponsibleFor) and which number of an entry is meant (GetPosNbr); the Schema adds
 * the first number, the error text and the procedure. Errors gather in m_error during a call and
 * are reported together at its end.
 */
#include "lumo/postab/YPosTabEntryNummerAgent.h"

#include <cwctype>

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/postab/YOhneWare.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/screen/YResource.h"

namespace {

// GetPosNbr returns a reference, so having no number needs an object that outlives the call.
const Y_PosNummer s_ohneNummer;

// The cast relies on IsPosition alone; null and other levels give null.
const IPositionEntry* AlsPosition(const IPosTabEntry* entry) {
  return entry && entry->IsPosition() ? static_cast<const IPositionEntry*>(entry) : nullptr;
}

Y_LStringW BelegNummer(const Y_PosTab* posTab) {
  return posTab && posTab->GetOwner() ? posTab->GetOwner()->GetBelegNummer() : Y_LStringW();
}

// Numbers are stored, so the key of a text that is missing must not get into them.
Y_LStringW TextOder(const Y_LStringW& key, const Y_LStringW& ersatz) {
  const Y_LStringW text = YTextOf(key);
  return text == key ? ersatz : text;
}

}  // namespace

Y_PosTabEntryNummerAgent::Y_PosTabEntryNummerAgent(Y_PosTab* posTab, At_PosNrInkrMode mode, const Schema& schema)
    : m_posTab(posTab), m_mode(mode), m_schema(schema) {}

// ---- Questions

int Y_PosTabEntryNummerAgent::GetMaxLength(const Y_AtVKBelegArt& art) { return art.IstAusgehendeBestellung() ? 15 : 8; }

const Y_PosNummer& Y_PosTabEntryNummerAgent::GetPosNbr(const IPosTabEntry* entry) const {
  return entry ? entry->GetPosNbr() : s_ohneNummer;
}

Y_PosNummer Y_PosTabEntryNummerAgent::GetInitialPosNbr() {
  // Missing texts fall back on "." and "1", so there is a first number even without resources.
  Y_PosNummer nummer(TextOder(L"POS_NR_TZ", L"."));
  nummer.FromString(TextOder(m_schema.InitialKey, L"1"), m_error);
  nummer.SetBelegNr(m_schema.BelegNr);
  return nummer;
}

bool Y_PosTabEntryNummerAgent::IsLastPosNbr(Y_ListPos pos) const {
  // Entries of other sequences behind pos do not matter. Without a table the answer is true.
  while (const IPosTabEntry* const entry = m_posTab ? m_posTab->pNext(pos) : nullptr)
    if (IsResponsibleFor(entry)) return false;
  return true;
}

bool Y_PosTabEntryNummerAgent::ValidatePosNbr(const Y_LStringW& text) const {
  if (!m_posTab || !m_posTab->GetOwner()) return false;
  const std::wstring_view zeichen = text;  // blanks in front do not count
  // Blanks behind the number do count: two blanks, 12 and another blank have length 3. Blanks
  // alone have length 0 and are refused.
  const auto laenge = zeichen.end() - std::ranges::find_if_not(zeichen, [](wchar_t c) { return std::iswspace(c); });
  return laenge > 0 && laenge <= GetMaxLength(m_posTab->GetOwner()->GetBelegArt());
}

bool Y_PosTabEntryNummerAgent::CheckForUniquePosNbr(const IPosTabEntry* entry, const Y_LStringW& text) const {
  if (!m_posTab || !entry) return false;
  // The directory answers only for an entry it knows; for others the table is searched. There
  // numbers are compared as text, and the entry itself is left out by its id.
  if (const Y_NummernVerzeichnis* const verzeichnis = GetVerzeichnis(); verzeichnis && verzeichnis->Knows(*entry))
    return verzeichnis->IsFreiFuer(*entry, text);
  return std::ranges::none_of(*m_posTab, [&](const IPosTabEntry* other) {
    return IsResponsibleFor(other) && other->GetKid() != entry->GetKid() && GetPosNbr(other).ToString() == text;
  });
}

bool Y_PosTabEntryNummerAgent::FindExtrem(Y_PosNummer& nummer, std::weak_ordering richtung) const {
  // One search for both ends: with greater it keeps the highest, with less the lowest, and among
  // equals the first. Invalid numbers are passed over, and if none is left, nummer stays as it
  // was.
  const Y_PosNummer* extrem = nullptr;
  for (int i = 0; const IPosTabEntry* const entry = GetEntry(i); ++i)
    if (IsResponsibleFor(entry) && GetPosNbr(entry).IsValid() &&
        (!extrem || (GetPosNbr(entry) <=> *extrem) == richtung))
      extrem = &GetPosNbr(entry);
  if (extrem) nummer = *extrem;
  return extrem;
}

bool Y_PosTabEntryNummerAgent::GetHighestPosNbr(Y_PosNummer& nummer) const {
  const Y_NummernVerzeichnis* const verzeichnis = GetVerzeichnis();
  if (!verzeichnis) return FindExtrem(nummer, std::weak_ordering::greater);
  // A directory without a valid number must not overwrite nummer.
  if (verzeichnis->GetHoechste().IsValid()) nummer = verzeichnis->GetHoechste();
  return verzeichnis->GetHoechste().IsValid();
}

bool Y_PosTabEntryNummerAgent::GetLowestPosNbr(Y_PosNummer& nummer) const {
  return FindExtrem(nummer, std::weak_ordering::less);
}

IPosTabEntry* Y_PosTabEntryNummerAgent::FindNachbarn(Y_ListPos pos, int schritt) const {
  // With 1 it looks behind pos, with -1 in front of it. The walk ends only when GetEntry answers
  // null, so it must do so for every index outside the list, -1 included.
  for (int i = pos.GetIndex() + schritt; IPosTabEntry* const entry = GetEntry(i); i += schritt)
    if (IsResponsibleFor(entry)) return entry;
  return nullptr;
}

// ---- New numbers

bool Y_PosTabEntryNummerAgent::CreatePosNbr(IPosTabEntry* entry, Y_PosNummer& nummer) {
  // The others answer without an entry too: with the number that a next one would get.
  if (m_schema.Verfahren == AT_Verfahren::Einmal && (!m_posTab || !entry)) return false;
  // Switched off is a success, and nummer keeps what it holds.
  if (m_mode == InkrAus) return true;
  m_error.ClearErrors();
  // Collecting lets all errors appear in one report under the heading of the schema.
  m_error.SetSammelModus(true);
  const bool ok = FindNummer(entry, nummer);
  // Told after a failure too, because nummer may have been emptied then.
  if (m_posTab && AlsPosition(entry)) m_posTab->NummerGeaendert(*entry);  // nummer is one of its own
  // Errors can be here although ok is true, from an attempt that failed before another one
  // succeeded.
  if (!m_error.IsEmpty()) {
    m_error.AddHeadErrKey(m_schema.ErrorKey);
    YReportError(m_error);
  }
  return ok;
}

bool Y_PosTabEntryNummerAgent::FindNummer(const IPosTabEntry* entry, Y_PosNummer& nummer) {
  // Anhaengen does not look for the place of the entry, so pos stays empty and the highest number
  // is continued. The same happens to an entry with no neighbour behind it.
  const Y_ListPos pos =
      entry && m_schema.Verfahren != AT_Verfahren::Anhaengen ? FindEntry(entry->GetKid()) : Y_ListPos();
  const IPosTabEntry* const next = pos == Y_ListPos() ? nullptr : GetNextEntry(pos);
  if (!next) return CreateNewHighestPosNbr(nummer);
  const IPosTabEntry* const prev = GetPrevEntry(pos);
  if (!prev) return CreateNewLowestPosNbr(nummer);

  // Each round that does not end has met the number of another entry.
  nummer = GetPosNbr(prev);
  // The copy of nummer is needed, since DeterminePosNbr writes to its first argument while it
  // still reads the second. Between 1 and 3 the first try is 2; if that is taken, the next round
  // starts from 2 and gives 2.1. The length of the list limits the rounds. Einmal accepts the
  // first number without asking whether it is taken.
  for (int runde = 0; GetEntry(runde) && DeterminePosNbr(nummer, Y_PosNummer(nummer), GetPosNbr(next)); ++runde)
    if (m_schema.Verfahren == AT_Verfahren::Einmal || CheckForUniquePosNbr(entry, nummer.ToString())) return true;
  return CreateNewHighestPosNbr(nummer);
}

bool Y_PosTabEntryNummerAgent::DeterminePosNbr(Y_PosNummer& nummer, const Y_PosNummer& before,
                                               const Y_PosNummer& after) {
  // The depths of the two neighbours decide: the one before is deeper, both are equal, or the one
  // before is shallower.
  const int tiefe = before.GetLevel();
  nummer = before;
  if (tiefe > after.GetLevel()) return nummer.Inkrement(tiefe, m_error);  // 4.1 and 5: 4.2
  if (tiefe == after.GetLevel()) {
    // With a gap, as between 1 and 3, the result is 2. Without one, as between 1 and 2, a new
    // level is opened: 1.1.
    int frei = 0;
    return nummer.Inkrement(before.HasFreeArea(after, frei) ? frei : tiefe + 1, m_error);
  }
  for (int level = std::max(tiefe, 1); level <= tiefe + 1; ++level) {  // 1 and 2.1: 2; 1 and 1.5: 1.1
    nummer = before;
    if (nummer.Inkrement(level, m_error) && nummer < after) return true;
  }
  nummer = after;  // 1 and 1.1: 1.0; 1 and 1.0: none, so the entry gets a new highest one
  // Failing is an expected answer here and no error to report; FindNummer then takes a new highest
  // number.
  return nummer.Dekrement(tiefe + 1, NoError());
}

bool Y_PosTabEntryNummerAgent::CreateNewHighestPosNbr(Y_PosNummer& nummer) {
  Y_PosNummer hoechste;
  if (!GetHighestPosNbr(hoechste)) {
    nummer = GetInitialPosNbr();
    return true;
  }
  // Modes -2 to -5 name the level to count up, so -3 means the third. Other modes count up the
  // last level of the highest number: 4.2 becomes 4.3.
  const int level = m_mode == InkrErsteEbene ? 1 : m_mode <= -2 && m_mode >= -5 ? -m_mode : hoechste.GetLevel();
  const bool ok = hoechste.Inkrement(level, m_error);
  // On failure nummer is emptied, so that no half counted number is stored.
  nummer = ok ? hoechste : Y_PosNummer();
  return ok;
}

bool Y_PosTabEntryNummerAgent::CreateNewLowestPosNbr(Y_PosNummer& nummer) {
  Y_PosNummer tiefste;
  // If the lowest is 3, the entry gets 2. If there is no lowest or nothing below it, it gets a new
  // highest number instead; only the local copy was counted down.
  if (!GetLowestPosNbr(tiefste) || !tiefste.Dekrement(1, NoError())) return CreateNewHighestPosNbr(nummer);
  nummer = std::move(tiefste);
  return true;
}

// ---- The two lists

IPosTabEntry* Y_PositionEntryNummerAgent::GetEntry(int index) const {
  return m_posTab ? m_posTab->pElement(index) : nullptr;
}

Y_ListPos Y_PositionEntryNummerAgent::FindEntry(const Y_ID& kid) const {
  Y_ListPos pos;
  if (m_posTab) m_posTab->pFindKey(kid, pos);
  return pos;
}

const Y_NummernVerzeichnis* Y_PositionEntryNummerAgent::GetVerzeichnis() const {
  // The directory lives only while the table is in this mode. Outside it is emptied, so old
  // numbers cannot come back, and null sends the callers to the list. Within the mode Folge brings
  // it up to date before each use.
  if (!m_posTab || !m_posTab->IsStaticModeSet(Y_PosTab::OhneBelegUpdate)) {
    m_verzeichnis = {};
    return nullptr;
  }
  m_verzeichnis.Folge(*m_posTab, *this);
  return &m_verzeichnis;
}

bool Y_SubPositionEntryNummerAgent::CreatePosNbr(IPosTabEntry* entry, Y_PosNummer& nummer) {
  const IPositionEntry* const position = AlsPosition(entry ? entry->GetOwner() : nullptr);
  if (!position && GetInkrMode() != InkrAus) return false;  // switched off, it needs no neighbours
  // The neighbours are the accessories of the same position, so the list is known only from the
  // entry and is set for this one call.
  m_liste = position ? position->GetZubehoerListe() : nullptr;
  const bool ok = Y_PosTabEntryNummerAgent::CreatePosNbr(entry, nummer);
  // The pointer must not outlive the call, as the position may be gone by the next one.
  m_liste = nullptr;
  return ok;
}

IPosTabEntry* Y_SubPositionEntryNummerAgent::GetEntry(int index) const {
  // Outside CreatePosNbr there is no list, and a walk over the entries ends at once.
  return m_liste ? m_liste->pElement(index) : nullptr;
}

Y_ListPos Y_SubPositionEntryNummerAgent::FindEntry(const Y_ID& kid) const {
  Y_ListPos pos;
  if (m_liste) m_liste->pFindKey(kid, pos);
  return pos;
}

// ---- The schemes. An imported line counts as a position, whatever it stands for.

Y_PosNummerAgent::Y_PosNummerAgent(Y_PosTab* posTab, At_PosNrInkrMode mode)
    : Y_PosNummerAgent(posTab, mode, BelegNummer(posTab)) {}

// The number of the document enters through GetInitialPosNbr only; later numbers are counted on
// from existing ones.
Y_PosNummerAgent::Y_PosNummerAgent(Y_PosTab* posTab, At_PosNrInkrMode mode, const Y_LStringW& belegNr)
    : Y_PosNummerAgent(posTab, mode,
                       Schema{L"POS_NR_POS_INITIAL", L"CREATE_POSNUMBER_ERR", AT_Verfahren::Eindeutig, belegNr}) {}

bool Y_PosNummerAgent::IsResponsibleFor(const IPosTabEntry* entry) const {
  return AlsPosition(entry) && (!YIsOhneWare(*entry) || entry->IsImported());
}

// Einmal takes the first number that fits between the neighbours, even if another entry has it.
// Which entries count is inherited from Y_PosNummerAgent.
Y_PosNummerInternAgent::Y_PosNummerInternAgent(Y_PosTab* posTab, At_PosNrInkrMode mode)
    : Y_PosNummerAgent(posTab, mode, Schema{L"POS_NR_POS_INITIAL", L"CREATE_POSNUMBER_INT_ERR", AT_Verfahren::Einmal}) {
}

const Y_PosNummer& Y_PosNummerInternAgent::GetPosNbr(const IPosTabEntry* entry) const {
  const IPositionEntry* const position = AlsPosition(entry);
  return position ? position->GetPosNbrIntern() : s_ohneNummer;
}

Y_PosNummerArchitektAgent::Y_PosNummerArchitektAgent(Y_PosTab* posTab, At_PosNrInkrMode mode)
    : Y_PosNummerAgent(posTab, mode, Schema{L"POS_NR_POS_INITIAL", L"CREATE_POSNUMBER_LV_ERR", AT_Verfahren::Einmal}) {}

const Y_PosNummer& Y_PosNummerArchitektAgent::GetPosNbr(const IPosTabEntry* entry) const {
  const IPositionEntry* const position = AlsPosition(entry);
  return position ? position->GetPosNbrArchitekt() : s_ohneNummer;
}

// New numbers go on from the highest one, wherever the entry stands: after 1, 2 and 3 comes 4,
// even at the top of the table.
Y_PosNummerOnlineAgent::Y_PosNummerOnlineAgent(Y_PosTab* posTab, At_PosNrInkrMode mode)
    : Y_PosNummerAgent(posTab, mode,
                       Schema{L"POS_NR_ONL_INITIAL", L"CREATE_POSNUMBER_ONLINE_ERR", AT_Verfahren::Anhaengen}) {}

const Y_PosNummer& Y_PosNummerOnlineAgent::GetPosNbr(const IPosTabEntry* entry) const {
  const auto* const konstruktion = dynamic_cast<const Y_KonstruktionsEntry*>(entry);
  return konstruktion ? konstruktion->GetPosNbrOnline() : s_ohneNummer;
}

bool Y_PosNummerOnlineAgent::IsResponsibleFor(const IPosTabEntry* entry) const {
  // The name of the class is compared, so a derived class with a name of its own does not count.
  return entry && entry->ClassName() == L"Y_KonstruktionsEntry";  // an imported one is none
}

// Texts have a sequence of their own. Uniqueness is checked only among entries the agent is
// responsible for, so a text and a position may both be 1.
Y_TextNummerAgent::Y_TextNummerAgent(Y_PosTab* posTab, At_PosNrInkrMode mode)
    : Y_PositionEntryNummerAgent(posTab, mode,
                                 {L"POS_NR_TXT_INITIAL", L"CREATE_POSNUMBER_ERR", AT_Verfahren::Eindeutig}) {}

bool Y_TextNummerAgent::IsResponsibleFor(const IPosTabEntry* entry) const {
  return entry && entry->IsTextEntry() && !entry->IsImported();
}

Y_ZwSumNummerAgent::Y_ZwSumNummerAgent(Y_PosTab* posTab, At_PosNrInkrMode mode)
    : Y_PositionEntryNummerAgent(posTab, mode,
                                 {L"POS_NR_ZWSUM_INITIAL", L"CREATE_POSNUMBER_ERR", AT_Verfahren::Eindeutig}) {}

bool Y_ZwSumNummerAgent::IsResponsibleFor(const IPosTabEntry* entry) const {
  return entry && entry->IsZwSumEntry() && !entry->IsImported();
}

// Numbers are counted for each position separately, so accessories of two positions may have the
// same one.
Y_ZubehoerNummerAgent::Y_ZubehoerNummerAgent(Y_PosTab* posTab, At_PosNrInkrMode mode)
    : Y_SubPositionEntryNummerAgent(posTab, mode,
                                    {L"POS_NR_ZUB_INITIAL", L"CREATE_POSNUMBER_ZUB_ERR", AT_Verfahren::Einmal}) {}

bool Y_ZubehoerNummerAgent::IsResponsibleFor(const IPosTabEntry* entry) const {
  // Unlike with positions, an imported one is no neighbour here, and its number does not count for
  // the highest.
  return entry && entry->IsZubehoer() && !entry->IsImported();
}
