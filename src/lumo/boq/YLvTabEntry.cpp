/*
 * Gives the kinds of entries in a bill of quantities their common state: id, number, texts,
 * quantity, price, tax keys and status. An entry reaches its document only through its table, so
 * questions about currency, language or price splits are passed on there and have an empty answer
 * while it has no table. For editing, CreateCopy makes a second entry with the same id that stands
 * outside the table. When its data return by CopyFrom, or it takes the original's place and
 * TakeSeither is called, the status of both sides is merged instead of overwritten.
 */
#include "lumo/boq/YLvTabEntry.h"

#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YLvTabEntryFactory.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/postab/YAtLvTabEntryArt.h"
#include "lumo/postab/YLumoHelper.h"
#include "platform/appfw/YQuendIdentity.h"
#include "platform/appfw/YViewContainer.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/YAtPosTyp.h"
#include "platform/trade/YEinheitId.h"
#include "platform/trade/YEinheitenUmrechner.h"

namespace {

// An empty text counts as success and leaves the target untouched. An error is reported only if
// GetText fails.
template <class Text>
bool WriteText(const Y_SingleLanguageRTFText& text, Text& ziel) {
  Y_Error error;
  return text.IsEmpty() || text.GetText(ziel, error) || YReportError(error);
}
}  // namespace

Y_LvTabEntry::Y_LvTabEntry(Y_LvTab* table) : m_table(table) {
  m_menge.SetObserver(this);
  m_menge.SetEinheit(YFindeEinheit(Y_EinheitId::Stueck, L"Stck"));
  m_preis.SetObserver(this);
  TakeWaehrungen();
}
Y_LvTabEntry::~Y_LvTabEntry() = default;

// Without a document the price keeps the currencies it has.
void Y_LvTabEntry::TakeWaehrungen() {
  if (GetBeleg()) m_preis.SetWaehrung(m_table->GetGpWaehrung(), m_table->GetMandantenWaehrung());
}

void Y_LvTabEntry::SetEmpty(const Y_ID& kid) {
  m_kid = kid;
  m_stueck = 1;
  m_mwstKey = m_mwst2Key = Y_KidFactory::GetKidKeinenEintrag();
  m_status = std::make_unique<Y_LvPositionsStatus>();
  // The constructors of the kinds call SetEmpty from their own body, where these virtual questions
  // already get the answer of the kind. In the constructor of this base class they would not.
  if (IsCategoryEntry() || IsMarkupItemEntry()) TurnIntoSumme();
}

void Y_LvTabEntry::TurnIntoSumme() {
  bool changed = false;
  m_preis.SetAnzEpSplit({});
  m_menge.SetToZeroValue();
  m_menge.ChangeArtikelMengeTo(1.0, changed);
}

// ---- Status

bool Y_LvTabEntry::AskStatus(bool (Y_LvPositionsStatus::*frage)(double) const) const {
  // The status is given the present quantity with each question, so a change of the quantity alone
  // can change the answer.
  return m_status && (m_status.get()->*frage)(GetMenge().GetValue());
}
bool Y_LvTabEntry::IsUebergebbar() const {
  // Either kind of transfer will do here, while IsReaktivierbar and IsVerwerfbar insist on that of
  // positions.
  return (SupportsTextUebernahme() || SupportsPosUebernahme()) && AskStatus(&Y_LvPositionsStatus::IsUebergebbar);
}
bool Y_LvTabEntry::IsReaktivierbar() const {
  return SupportsPosUebernahme() && AskStatus(&Y_LvPositionsStatus::IsReaktivierbar);
}

// A complete rejection is asked for before that of a rest. An entry without a status counts as
// Erfasst here, although IsErfasst says no for it.
Y_AtPositionStatus Y_LvTabEntry::GetPositionsStatus(bool mitVerworfenen) const {
  if (mitVerworfenen && IsKomplettVerworfen()) return Y_AtPositionStatus::Verworfen();
  if (mitVerworfenen && IsRestVerworfen()) return Y_AtPositionStatus::RestVerworfen();
  return m_status ? m_status->GetLvPositionsStatus(GetMenge().GetValue()) : Y_AtPositionStatus::Erfasst();
}

// Null is refused and the present status stays; TakeSeither relies on this when there is nothing
// to merge. Otherwise the old status is destroyed, and pointers got from GetPosState before are no
// longer valid.
bool Y_LvTabEntry::ChangeStateTo(std::unique_ptr<Y_LvPositionsStatus> status) {
  if (!status) return false;
  m_status = std::move(status);
  return true;
}

// ---- Table and document

const IBeleg* Y_LvTabEntry::GetBeleg() const { return m_table ? m_table->GetOwner() : nullptr; }
IBeleg* Y_LvTabEntry::GetBeleg() { return m_table ? m_table->GetOwner() : nullptr; }
const Y_MwstSettings* Y_LvTabEntry::GetMwstSettings() const { return m_table ? m_table->GetMwstSettings() : nullptr; }
const Y_Waehrung* Y_LvTabEntry::GetWaehrung(Y_LumoAnsicht ansicht) const {
  return m_table ? m_table->GetWaehrung(ansicht) : nullptr;
}
Y_LStringW Y_LvTabEntry::GetGpIsoSprachCode() const { return m_table ? m_table->GetGpIsoSprachCode() : Y_LStringW(); }
Y_LStringW Y_LvTabEntry::GetMandantenIsoSprachCode() const {
  return m_table ? m_table->GetMandantenIsoSprachCode() : Y_LStringW();
}
bool Y_LvTabEntry::GetEpSplitInfo(Y_LvTabEpSplitInfo& info) const { return m_table && m_table->GetEpSplitInfo(info); }
int Y_LvTabEntry::GetAnzEpSplits() const { return m_table ? m_table->GetAnzEpSplits() : 0; }

const Y_CategoryEntry* Y_LvTabEntry::GetCategory() const {
  // Looked up by id on each call, so no pointer can outlive a category that is removed from the
  // table.
  const ILvTabEntry* const entry = m_table && HasCategory() ? m_table->pFindKey(m_idCat.GetValue()) : nullptr;
  return entry ? entry->GetCategoryEntry() : nullptr;
}

// True says only that there is a table, not that each id was found.
bool Y_LvTabEntry::CollectEntries(std::span<const Y_ID> kids, Y_LvTabEntryListe& entries) const {
  if (!m_table) return false;
  for (const Y_ID& kid : kids) entries.AddTail(m_table->pFindKey(kid));
  return true;
}

// ---- What others are told

bool Y_LvTabEntry::GetLangText(Y_ArchiveRef& text) const { return WriteText(m_langText, text); }
bool Y_LvTabEntry::GetLangText(IRTFStream& text) const { return WriteText(m_langText, text); }

bool Y_LvTabEntry::GetObjInfo(Y_QuendObjInfo& info, int) const {
  info.SetKid(m_kid);
  info.SetTyp(ClassName());
  info.SetNr(m_nummer.ToString());
  info.SetBezeichnung(m_kurzBez);
  info.SetIdentText(Y_LumoHelper::GetLvTabEntryIdentification(this));
  info.SetOwnerKid(GetBeleg() ? GetBeleg()->GetKid() : Y_ID());
  return true;
}
bool Y_LvTabEntry::GetQuendIdentity(Y_QuendIdentity& identity, int flags) const {
  return identity.SetOwnObject(Y_AtQuendIdentity::Pos(), *CreateObjInfo(flags));
}
std::unique_ptr<Y_QuendObjInfo> Y_LvTabEntry::CreateObjInfo(int flags) const { return YCreateObjInfo(*this, flags); }
std::unique_ptr<Y_QuendIdentity> Y_LvTabEntry::CreateQuendIdentity(int flags) const {
  return YCreateQuendIdentity(*this, flags);
}

// ---- The row of the grid

namespace {
constexpr int s_gesperrt = 8;  // the drawing mode by which the host's grid knows it
constexpr int LockUnless(bool aenderbar) { return aenderbar ? 0 : s_gesperrt; }
}  // namespace

bool Y_LvTabEntry::ToViewContainer(Y_ViewContainer& row) const {
  // The first cell names the class for entries without prices. For the others Alternativ goes
  // before Bedarf if both flags are set.
  if (!SupportsPreise()) row.Add(Y_AtLvTabEntryArt(LowerClassName()).GetT());
  else if (IsAlternativ()) row.Add(Y_AtPosTyp::Alternativ().GetT());
  else row.Add((IsBedarf() ? Y_AtPosTyp::Bedarf() : Y_AtPosTyp::Standard()).GetT());
  row.Add(m_kurzBez, LockUnless(IsSubItemEntry()));
  if (SupportsPreise() || IsCategoryEntry()) AddPreisZellen(row);
  return true;
}

void Y_LvTabEntry::AddPreisZellen(Y_ViewContainer& row) const {
  static constexpr Y_LStringW summe = L"CASESVC_SUMME_POSITIONEN";
  const Y_LumoAnsicht ansicht(row.GetDataKind() == VcDataMandant);
  // Read by the virtual getter and not from m_preis, because a main item adds up its parts there.
  const Y_LvTabEntryPreis& preis = GetArtikelPreis();
  const bool ganzePosition = IsItemEntry() || IsMainItemEntry(), position = ganzePosition || IsSubItemEntry();

  // Hosts expect a number before the prices and one at the end. They alone know what these tell.
  const int zahlVorPreisen = IsCategoryEntry() ? 8 : 0, zahlAmEnde = 0;
  row.Add(zahlVorPreisen);
  row.Add(position && preis.IsSplit());
  // The number of cells varies here: a position adds one for each share of its price, other
  // entries add none, and the cells behind move accordingly.
  if (position)
    for (const Y_Currency anteil : preis.GetPreisAnteile(ansicht)) row.Add(anteil);
  row.Add(position ? Y_LStringW(L"LUMO_EINZELPREIS") : summe);
  // Only a price that is not made up of others can be typed in: that of an item or sub item
  // without a split.
  row.Add(preis.GetArtikelPreis(ansicht), LockUnless(position && !IsMainItemEntry() && !preis.IsSplit()));
  row.Add(GetMenge().GetValue(), LockUnless(ganzePosition && m_menge.IsFreieMenge()), m_menge.CreateValidator());
  row.Add(IsMarkupItemEntry() ? summe : Y_LStringW(L"YTRADE_GRUNDPREIS"));
  row.Add(preis.GetGrundPreis(ansicht), s_gesperrt);

  const Y_Currency rabatt = preis.GetRabattBetrag(ansicht);  // a category shows it as it is, the others as a surcharge
  // A discount of 5 is labelled RABATT_EXTERN and shown as -5 by an item, as 5 by a category. A
  // value of -5 is labelled STOCKSVC_ZUSCHLAG and shown as 5 by an item, as -5 by a category. Zero
  // is a discount for a category and a surcharge for the others.
  const bool istRabatt = rabatt > Y_Currency() || (rabatt.IsZero() && IsCategoryEntry());
  row.Add(istRabatt ? Y_LStringW(L"RABATT_EXTERN") : Y_LStringW(L"STOCKSVC_ZUSCHLAG"));
  row.Add(IsCategoryEntry() ? rabatt : -rabatt, s_gesperrt);
  row.Add(GetGesamtPreis(ansicht), s_gesperrt);
  row.Add(preis.GetRabattBasis().IsOhnePrzSatz());
  row.Add(m_mwstKey, LockUnless(ganzePosition));
  row.Add(zahlAmEnde);
}

// ---- Changes

void Y_LvTabEntry::SetDirty(AT_CauseForDirty cause) {
  // Beside the named causes hosts pass numbers: 4, 6 and 7 make the price stale, 8 the errors.
  switch (int(cause)) {
    // Sets no flag itself; the price data are computed anew at once.
    case CauseMenge: m_preis.AktualisierePreisDaten(); break;
    case 4:
    case 6:
    case 7: m_dirty.SetState(DirtyZeile | DirtyPreis); break;
    case 8: m_dirty.SetState(DirtyZeile | DirtyFehler); break;
    default: m_dirty.SetState(DirtyZeile);
  }
}

void Y_LvTabEntry::SetLvTab(Y_LvTab* table) {
  m_table = table;
  TakeWaehrungen();  // those that it had may go with their document
}

void Y_LvTabEntry::SetLvNbr(const Y_PosNummer& nummer) {
  m_nummer = nummer;
  SetDirty(CauseLvNbr);
}
void Y_LvTabEntry::SetLvNbr(const Y_LStringW& text) {
  // A text that can't be read is reported, but the row is marked as changed all the same.
  if (Y_Error details; !m_nummer.FromString(text, details.MitSammelModus()))
    YReportError(L"ERF_ERR_POSNUMMER_SET_BY_STRING", {text}, details);
  SetDirty(CauseLvNbr);
}

void Y_LvTabEntry::SetPreisToZeroValue() {
  // A split price is cleared in its shares, not in their sum. The amounts derived from it are
  // renewed afterwards.
  if (m_preis.IsSplit()) m_preis.SetPreisAnteileToZeroValue();
  else m_preis.SetArtikelPreisToZeroValue();
  m_preis.AktualisierePreisDaten();
}

bool Y_LvTabEntry::SetLangText(const Y_SingleLanguageRTFText& text) {
  m_langText = text;
  return true;
}
bool Y_LvTabEntry::SetTextErgaenzungen(const Y_LvTabEntryTsbInfoListe& ergaenzungen) {
  m_ergaenzungen = ergaenzungen;
  return true;
}

// ---- Copies

std::unique_ptr<ILvTabEntry> Y_LvTabEntry::Clone() const {
  // Takes over only the kind and the table, none of the data; CreateCopy is for those.
  return Y_LvTabEntryFactory::CreatePositionByClassName(m_table, ClassName());
}
std::unique_ptr<ILvTabEntry> Y_LvTabEntry::CreateCopy(Y_LvTab* table) const {
  auto kopie = Y_LvTabEntryFactory::CreatePositionByClassNameIntern(table ? table : m_table, ClassName());
  // The cast holds because the factory was asked for the class of this very entry.
  auto& neu = static_cast<Y_LvTabEntry&>(*kopie);
  neu.m_kid = m_kid;
  kopie->CopyFrom(this);
  // Gives the copy the status to compare with later. Whether this entry stands in the table is
  // handed over as a function, so the search runs only if Remember asks.
  neu.m_statusBeiKopie.Remember(m_statusBeiKopie, m_status.get(), [&] { return IsInTabelle(); });
  return kopie;
}
// The id alone doesn't decide: a copy with the same id finds the original in the table, which is
// another object, and gets false.
bool Y_LvTabEntry::IsInTabelle() const { return m_table && m_table->pFindKey(m_kid) == this; }
void Y_LvTabEntry::TakeSeither(const ILvTabEntry& original) {
  ChangeStateTo(m_statusBeiKopie.PutBack(m_status.get(), original.GetPosState()));
}
bool Y_LvTabEntry::CopyFrom(const ILvTabEntry* other) {
  if (!other || other->ClassName() != ClassName()) return false;
  const auto& quelle = static_cast<const Y_LvTabEntry&>(*other);
  // The ids are equal and this entry is in the table when an edited copy comes back. The merged
  // status must be made before CopyBaseDataFrom replaces m_status, which is one of its sources. In
  // CreateCopy the new entry isn't in the table, so it simply gets the status of its source.
  auto seither = quelle.m_kid == m_kid && IsInTabelle()
                     ? quelle.m_statusBeiKopie.PutBack(quelle.m_status.get(), m_status.get())
                     : nullptr;
  CopyBaseDataFrom(&quelle);
  if (seither) ChangeStateTo(std::move(seither));
  CopyEigeneDatenFrom(*other);
  return true;
}
// Leaves out the id, the table, m_stueck and the remembered status, which belong to the single
// object.
bool Y_LvTabEntry::CopyBaseDataFrom(const Y_LvTabEntry* other) {
  if (!other) return false;
  m_idCat = other->m_idCat;
  m_nummer = other->m_nummer;
  m_gaebId = other->m_gaebId;
  m_mwstKey = other->m_mwstKey;
  m_mwst2Key = other->m_mwst2Key;
  m_kurzBez = other->m_kurzBez;
  m_langText = other->m_langText;
  m_flags = other->m_flags;
  m_ergaenzungen = other->m_ergaenzungen;
  m_menge = other->m_menge;
  m_preis = other->GetArtikelPreis();  // a main item adds it up first
  // Each entry owns its status, hence a copy. A source without one clears the status here too.
  m_status = other->m_status ? other->m_status->CreateCopy() : nullptr;
  return true;
}
