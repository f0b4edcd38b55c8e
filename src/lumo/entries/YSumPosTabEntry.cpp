/*
 * Keeps the ids of the summed positions in m_bezug and works out the quantity from the entries
 * that the table has for them. The link runs both ways: TellPositionen writes the id of the sum
 * into the positions or takes it out, and it reaches only those in the present list, so they must
 * be told before the list or the id changes. When a position edits the list, the quantity stays as
 * it was until AktualisiereMengen runs, directly or through HoleMengenNach.
 */
#include "lumo/entries/YSumPosTabEntry.h"

#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YStammdatenLeser.h"
#include "lumo/managers/YSumPosTabEntryTextManager.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/prices/YPosTabEntryPreis.h"

Y_SumPosTabEntry::Y_SumPosTabEntry(const Y_ID& kid, Y_PosTab* posTab) : Y_ArtikelPosition(kid, posTab) {
  m_artikelMenge.SetFormelSupport(true);
  InitPreisBasis(Y_AtArtikelPreisBasis::VKPreis());
}

std::unique_ptr<Y_PosTabEntryTextManager> Y_SumPosTabEntry::CreateTextManager() const {
  return std::make_unique<Y_SumPosTabEntryTextManager>(this);
}

// ---- The positions that it sums

bool Y_SumPosTabEntry::GetPosBezugsListe(Y_Kid_Array& ids) const {
  ids = m_bezug;
  return true;
}

bool Y_SumPosTabEntry::GetPosBezugsListe(Y_PositionsListe& positionen) const {
  return m_bezug.GetPositionen(m_posTab, positionen);
}

// Refills one shared list, so a second call also changes what an earlier caller still holds.
// Without a table it is empty. With three windows of which one does not count, a sum that counts
// gets two, and a sum that does not count itself gets all three.
const Y_PosTabEntryListe* Y_SumPosTabEntry::GetMengenServer() const {
  m_mengenServer.RemoveAll();
  if (m_posTab)
    for (IPosTabEntry* position : m_bezug.Find(*m_posTab))
      if (position && (YZaehlt(*position) || !YZaehlt(*this))) m_mengenServer.AddTail(position);
  return &m_mengenServer;
}

// Only the sum that stands in the table speaks for it: a copy that is being prepared has the same id.
bool Y_SumPosTabEntry::SetPosBezugsListe(const Y_Kid_Array& ids) {
  // The old positions have to be told while m_bezug still names them; after the assignment they
  // could not be found, and would keep the id of this sum.
  if (IsZeile()) RemoveSumPosTabEntryRefInPositionen();
  m_bezug.assign(ids.begin(), ids.end());
  return AktualisiereMengen();
}

bool Y_SumPosTabEntry::AktualisiereMengen() {
  // Only the first value since the last TakeSchwund is kept. Going from 10 to 8 and then to 9
  // leaves 10 here, so TakeSchwund compares 10 with 9 and answers true.
  if (!m_vorher) m_vorher = GetMenge().GetValue();
  RenewMenge([&] { m_artikelMenge.SetDirty(GetMengenServer()); });
  if (m_posTab && m_bezug.HasNewNumbers(m_bezug.Find(*m_posTab))) m_dirty.SetState(DirtyText);
  return true;
}

void Y_SumPosTabEntry::HoleMengenNach() {
  if (m_bezug.IsVeraltet(m_posTab)) AktualisiereMengen();
}

std::unique_ptr<Y_PosTabEntryPreis> Y_SumPosTabEntry::CreatePreisBearbeiter(Y_LumoAnsicht ansicht, int level) {
  HoleMengenNach();
  return Y_ArtikelPosition::CreatePreisBearbeiter(ansicht, level);
}

// Asking clears the old value. Asked again without an update in between, it compares 0 with the
// quantity, which is false for any quantity from zero up.
bool Y_SumPosTabEntry::TakeSchwund() { return std::exchange(m_vorher, {}).value_or(0) > GetMenge().GetValue(); }

bool Y_SumPosTabEntry::AddPosBezug(const Y_ID& kid) { return m_posTab && m_bezug.AddIfNew(kid); }

bool Y_SumPosTabEntry::RemovePosBezug(const Y_ID& kid) { return m_posTab && m_bezug.Remove(kid); }

// Mind the order: the new id comes first here, the old one first in Replace.
bool Y_SumPosTabEntry::ChangePosBezug(const Y_ID& newId, const Y_ID& oldId) {
  return m_posTab && m_bezug.Replace(oldId, newId);
}

// The result says only whether there is a table. What the positions answer is not passed on.
bool Y_SumPosTabEntry::TellPositionen(bool (IPositionEntry::*tell)(const Y_ID&)) const {
  if (!m_posTab) return false;
  for (IPosTabEntry* entry : m_bezug.Find(*m_posTab))
    if (auto* position = dynamic_cast<IPositionEntry*>(entry)) (position->*tell)(m_kid);
  return true;
}

// ---- Life cycle

bool Y_SumPosTabEntry::AfterInsert(const Y_LumoCopySettings* copy) {
  return EnterTable(copy) && SetSumPosTabEntryRefInPositionen() && Y_EntrySteps::AfterInsert(m_zubehoere, copy);
}

bool Y_SumPosTabEntry::DoAfterDelete() {
  RemoveSumPosTabEntryRefInPositionen();
  return Y_EntrySteps::AfterDelete(m_zubehoere);
}

bool Y_SumPosTabEntry::ChangeIdTo(const Y_ID& kid) {
  // TellPositionen passes m_kid, so the old id is taken out before it is overwritten. Without a
  // table this fails, and the old id stays.
  if (!RemoveSumPosTabEntryRefInPositionen()) return false;
  m_kid = kid;
  return SetSumPosTabEntryRefInPositionen();
}

void Y_SumPosTabEntry::MapIds(const IdMapping& map) {
  Y_ArtikelPosition::MapIds(map);
  m_bezug.Map(map);
}

// ---- Master data

bool Y_SumPosTabEntry::SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) {
  const auto initMenge = [&](Y_ArtikelMenge& menge, Y_Error& error) {
    // The positions are asked for when this step runs, so the list must be set before the master
    // data is read.
    return menge.InitBySumPosData(&data, GetMengenServer(), error);
  };
  return Y_StammdatenLeser::Run(*this, &data, log, [&](Y_StammdatenLeser& leser) {
    if (!leser.Presence()) return false;
    if (!SetBasePosTabEntryData(data, {}, log)) return false;
    if (!ReadArtikel(leser)) return false;
    if (!leser.Picture()) return false;
    if (!leser.Menge(initMenge)) return false;
    if (!leser.Gewicht()) return false;
    if (!leser.Zeiten()) return false;
    if (!leser.Rabatt(m_artikelId)) return false;
    if (!InitPreisUndTexte(leser)) return false;
    return CreateZubehoer(leser);
  });
}

bool Y_SumPosTabEntry::UpdateAuswertungsDaten(Y_ExchangeItemClass* data, Y_ErrorLog& log) {
  return RenewSumme(data, log, true);
}

// ---- Copies and storage

void Y_SumPosTabEntry::CopyKindFrom(const IPosTabEntry& other) {
  Y_ArtikelPosition::CopyKindFrom(other);
  const auto& summe = static_cast<const Y_SumPosTabEntry&>(other);
  m_vorher = summe.m_vorher;
  // Same id and in the table: an edited copy is being written back into its original. Otherwise
  // this becomes the copy, and notes the list as it was at that moment.
  if (m_kid == summe.m_kid && IsZeile()) return TakeBezug(summe, *this);
  m_bezug = summe.m_bezug;
  m_bezugBeiKopie.Remember(summe.m_bezugBeiKopie, &m_bezug, [&] { return summe.IsZeile(); });
}

void Y_SumPosTabEntry::TakeSeither(const Y_PositionEntry& original) {
  Y_ArtikelPosition::TakeSeither(original);
  if (const auto* const summe = dynamic_cast<const Y_SumPosTabEntry*>(&original)) TakeBezug(*this, *summe);
}

// The result always lands in this entry, which is the original when called from CopyKindFrom and
// the copy when called from TakeSeither.
void Y_SumPosTabEntry::TakeBezug(const Y_SumPosTabEntry& kopie, const Y_SumPosTabEntry& original) {
  // Worked out first, because one of the two lists is the m_bezug that is overwritten below. If
  // PutBack yields nothing, the list of the copy is taken.
  const auto bezug = kopie.m_bezugBeiKopie.PutBack(&kopie.m_bezug, &original.m_bezug);
  original.RemoveSumPosTabEntryRefInPositionen();
  m_bezug = bezug ? *bezug : kopie.m_bezug;
  m_bezugBeiKopie = {};
  SetSumPosTabEntryRefInPositionen();
}

void Y_SumPosTabEntry::ArchiveFields(Y_Fields& f, Y_Archive&) {
  const int version = f.Version(StaticClassName(), 6);
  f({}, static_cast<Y_Kid_Array&>(m_bezug), 2);
  f({}, m_artikelId);
  f({}, m_basisArtikelNr, 4);
  f({}, m_elementKennung, 6);
  f({}, m_stangenLaenge, 3);
  MontageArtField(f, version, 5);
  m_textDaten.Field(f, {});
}

bool Y_SumPosTabEntry::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  // FromExchangeItem reads the list under the same key; change both together.
  return Y_ArtikelPosition::ToExchangeItem(item, info) && m_bezug.ToItem(item, L"refposliste");
}

bool Y_SumPosTabEntry::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return Y_ArtikelPosition::FromExchangeItem(item, info) && m_bezug.FromItem(item, L"refposliste");
}
