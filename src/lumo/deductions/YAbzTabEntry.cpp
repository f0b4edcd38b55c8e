/*
 * Carries out what the rows of a deductions table share: six amounts in each of two views, a long
 * text by language, the pieces for takeovers, and both stored forms. One list of member pointers
 * drives adding, rounding, conversion and storing, so an amount missing from it would be left out
 * of all of these. Document, currency, language and VAT settings are asked of the table, hence a
 * row without one gets null or empty answers. Each stored form has one function for both
 * directions, and Y_Fields tells it whether to read or write.
 */
#include "lumo/deductions/YAbzTabEntry.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/status/YPositionsStatusManager.h"
#include "lumo/totals/YMwstBerechner.h"
#include "platform/appfw/YQuendIdentity.h"
#include "platform/appfw/YRTFTextHelper.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YPreis.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {

// In the order of both stored forms. The key of the partner's amount begins with "gp".
constexpr struct {
  Y_Currency Y_AbzBetraege::* Betrag;
  Y_LStringW Key;
  // The record version that first has the amount: version 1 holds four for each view, version 2
  // all six.
  int SinceVersion;
} s_betraege[] = {{&Y_AbzBetraege::NettoBetrag, L"nettopreis", 1},
                  {&Y_AbzBetraege::SkontofaehigenNettoBetrag, L"skontofaehigernettobetrag", 1},
                  {&Y_AbzBetraege::DienstleistungsAnteilNettoBetrag, L"dienstleistungsanteilnettobetrag", 2},
                  {&Y_AbzBetraege::BruttoBetrag, L"bruttopreis", 1},
                  {&Y_AbzBetraege::SkontofaehigenBruttoBetrag, L"skontofaehigerbruttobetrag", 1},
                  {&Y_AbzBetraege::DienstleistungsAnteilBruttoBetrag, L"dienstleistungsanteilbruttobetrag", 2}};

}  // namespace

// ---- Amounts

Y_AbzBetraege& Y_AbzBetraege::operator+=(const Y_AbzBetraege& other) {
  for (const auto& art : s_betraege) this->*art.Betrag += other.*art.Betrag;
  return *this;
}

Y_AbzBetraege Y_AbzBetraege::operator*(int anzahl) const {
  Y_AbzBetraege product;
  for (const auto& art : s_betraege) product.*art.Betrag = this->*art.Betrag * anzahl;
  return product;
}

Y_AbzBetraege Y_AbzBetraege::GetNurMwst() const {
  // The net members are not named and so stay zero. Net 100 and gross 119 give a BruttoBetrag of
  // 19, which is where GetMwstBetrag reads the tax.
  return {.BruttoBetrag = BruttoBetrag - NettoBetrag,
          .SkontofaehigenBruttoBetrag = SkontofaehigenBruttoBetrag - SkontofaehigenNettoBetrag,
          .DienstleistungsAnteilBruttoBetrag = DienstleistungsAnteilBruttoBetrag - DienstleistungsAnteilNettoBetrag};
}

Y_AbzBetraege Y_AbzBetraege::MitMwst(const Y_Prozent& satz, const Y_Waehrung* waehrung) const {
  const Y_MwstBerechner mwst(waehrung);
  Y_AbzBetraege betraege = *this;
  // Each gross amount comes from its own net one, and the former gross is ignored: at 19 percent,
  // net 200 with 50 of it open to discount gives 238 and 59.50.
  betraege.BruttoBetrag = mwst.GetBruttoBetrag(NettoBetrag, satz);
  betraege.SkontofaehigenBruttoBetrag = mwst.GetBruttoBetrag(SkontofaehigenNettoBetrag, satz);
  betraege.DienstleistungsAnteilBruttoBetrag = mwst.GetBruttoBetrag(DienstleistungsAnteilNettoBetrag, satz);
  return betraege;
}

Y_AbzTabEntry::Y_AbzTabEntry(Y_AbzTab* table) : m_table(table) {
  // A row without a document keeps an empty time stamp. The virtual call reaches this class's own
  // GetBeleg, as the derived part does not exist yet.
  if (GetBeleg()) m_timeStamp = Y_DateTime::GetActualDateTime();
}

Y_AbzTabEntry::Y_AbzTabEntry(const Y_ID& kid, Y_AbzTab* table) : Y_AbzTabEntry(table) {
  m_kid = kid;
  m_status.emplace(1);
}

bool Y_AbzTabEntry::IsSkontofaehig() const {
  // The gross amounts decide, and one view is enough. A net amount whose gross is still zero does
  // not count.
  return !m_betraege.Gp.SkontofaehigenBruttoBetrag.IsZero() || !m_betraege.Mandant.SkontofaehigenBruttoBetrag.IsZero();
}

bool Y_AbzTabEntry::IsDienstleistung() const {
  return !m_betraege.Gp.DienstleistungsAnteilBruttoBetrag.IsZero() ||
         !m_betraege.Mandant.DienstleistungsAnteilBruttoBetrag.IsZero();
}

void Y_AbzTabEntry::SetBetraege(Y_LumoAnsicht ansicht, const Y_AbzBetraege& betraege) {
  const Y_Waehrung* waehrung = GetWaehrungIntern(ansicht);
  // Writes past the virtual SetBetrag, so a kind that overrides that one does not notice this
  // change.
  for (const auto& art : s_betraege) m_betraege[ansicht].*art.Betrag = Y_Preis(betraege.*art.Betrag, waehrung);
}

void Y_AbzTabEntry::SetBetrag(Y_Currency Y_AbzBetraege::* betrag, const Y_JeAnsicht<Y_Currency>& werte) {
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten)
    m_betraege[ansicht].*betrag = Y_Preis(werte[ansicht], GetWaehrungIntern(ansicht));
}

// ---- Long text

template <class Text>
bool Y_AbzTabEntry::ReadLangText(Text& text, Y_LumoAnsicht ansicht) const {
  Y_Error error;
  // Reached from left to right: an empty text ends with true, and an error is reported only after
  // a failed read.
  return m_langBez.IsEmpty() || YReadText(m_langBez, GetIsoSprachCode(ansicht), text, error) || YReportError(error);
}

bool Y_AbzTabEntry::GetLangText(Y_ArchiveRef& text, Y_LumoAnsicht ansicht) const { return ReadLangText(text, ansicht); }
bool Y_AbzTabEntry::GetLangText(IRTFStream& text, Y_LumoAnsicht ansicht) const { return ReadLangText(text, ansicht); }

bool Y_AbzTabEntry::SetLangText(Y_LumoAnsicht ansicht, const Y_ArchiveRef& text, Y_Error& error) {
  return m_langBez.SetText(GetIsoSprachCode(ansicht), text, error);
}

bool Y_AbzTabEntry::SetLangText(Y_LumoAnsicht ansicht, const IRTFStream& text, Y_Error& error) {
  return m_langBez.SetText(GetIsoSprachCode(ansicht), text, error);
}

bool Y_AbzTabEntry::SetMultiLanguageLangBez(const Y_MultiLanguageRTFText& text) {
  m_langBez = text;
  return true;
}

// ---- Pieces

const Y_PositionsStatus& Y_AbzTabEntry::Stuecke() const {
  static const Y_PositionsStatus keine;
  // Callers get a reference and need no test for null. A state held by a kind that takes no part
  // in takeovers is hidden here, but GetPosState still hands it out.
  return m_status && SupportsUebernahme() ? *m_status : keine;
}

Y_StkUebDataListe Y_AbzTabEntry::GetUebergebbareStk() const {
  Y_StkUebDataListe stuecke;
  Stuecke().GetUebergebbareStk(stuecke);
  return stuecke;
}

Y_StkUebDataListe Y_AbzTabEntry::GetReUebernehmbareStkFrom(const IAbzTabEntry* other) const {
  Y_StkUebDataListe stuecke;
  if (other) Stuecke().GetReUebernehmbareStkFrom(stuecke, other->GetPosState());
  return stuecke;
}

Y_StkUebDataListe Y_AbzTabEntry::GetInVorgBelegReKopierbareStkFrom(const IAbzTabEntry* other) const {
  Y_StkUebDataListe stuecke;
  if (other) Stuecke().GetInVorgBelegReKopierbareStkFrom(stuecke, other->GetPosState());
  return stuecke;
}

Y_AtPositionStatus Y_AbzTabEntry::GetPositionsStatus() const {
  const IBeleg* beleg = GetBeleg();
  return beleg ? Y_PositionsStatusManager::GetPositionsStatus(GetPosState(), beleg->GetBelegArt())
               : Y_AtPositionStatus::Erfasst();
}

std::unique_ptr<Y_PositionsStatus> Y_AbzTabEntry::CreateStateFor(const IAbzTabEntry& original) const {
  // A copy made by CreateCopyOf has the id of its original, one made by Clone does not. Null tells
  // CopyData to keep the state as it was copied. Otherwise PutBack joins the edited state with the
  // one that the original has by now.
  return original.GetKid() == m_kid ? m_statusBeiKopie.PutBack(GetPosState(), original.GetPosState()) : nullptr;
}

bool Y_AbzTabEntry::IsInTabelle() const {
  Y_ListPos pos;
  // Compares addresses, since a copy has the same id and often the same table pointer without
  // being the row that stands there.
  return m_table && m_table->pFindKey(m_kid, pos) == this;
}

bool Y_AbzTabEntry::ChangeStateTo(std::unique_ptr<Y_PositionsStatus> status) {
  // Null changes nothing and gives false. A state that exists is assigned in place, so pointers
  // from GetPosState stay valid.
  if (status) m_status = std::move(*status);
  return status != nullptr;
}

// ---- Table and document

const IBeleg* Y_AbzTabEntry::GetBeleg() const { return m_table ? m_table->GetOwner() : nullptr; }
IBeleg* Y_AbzTabEntry::GetBeleg() { return m_table ? m_table->GetOwner() : nullptr; }
const Y_MwstSettings* Y_AbzTabEntry::GetMwstSettings() const { return m_table ? m_table->GetMwstSettings() : nullptr; }

const Y_Waehrung* Y_AbzTabEntry::GetWaehrungIntern(Y_LumoAnsicht ansicht) const {
  return m_table ? m_table->GetWaehrung(ansicht) : nullptr;
}

void Y_AbzTabEntry::RecalcGpBetraege() {
  const Y_Waehrung* const waehrung = GetGpWaehrungIntern();
  for (const auto& art : s_betraege) {
    double betrag = (m_betraege.Mandant.*art.Betrag).ToDouble();
    // Without a currency, or if the conversion fails, the old partner amount stays and nothing is
    // reported. Each of the six is converted and rounded by itself, so the tax is again the
    // difference of two rounded amounts.
    if (waehrung && Y_WaehrungenUmrechner::Convert(betrag, GetMandantenWaehrungIntern(), waehrung, NoError()))
      m_betraege.Gp.*art.Betrag = Y_Preis(betrag, waehrung).GetValue();
  }
}

Y_LStringW Y_AbzTabEntry::GetIsoSprachCode(Y_LumoAnsicht ansicht) const {
  return m_table ? m_table->GetIsoSprachCode(ansicht) : Y_LStringW();
}

bool Y_AbzTabEntry::GetObjInfo(Y_QuendObjInfo& info, int) const {
  info.SetKid(m_kid);
  info.SetTyp(ClassName());
  info.SetBezeichnung(m_kurzBez);
  info.SetIdentText(Y_LumoHelper::GetAbzTabEntryIdentification(this));
  return true;
}

bool Y_AbzTabEntry::GetQuendIdentity(Y_QuendIdentity& identity, int flags) const {
  return identity.SetOwnObject(Y_AtQuendIdentity::Pos(), *CreateObjInfo(flags));
}
std::unique_ptr<Y_QuendObjInfo> Y_AbzTabEntry::CreateObjInfo(int flags) const { return YCreateObjInfo(*this, flags); }
std::unique_ptr<Y_QuendIdentity> Y_AbzTabEntry::CreateQuendIdentity(int flags) const {
  return YCreateQuendIdentity(*this, flags);
}

// ---- Archive

void Y_AbzTabEntry::BetragFields(Y_Fields& f, Y_LumoAnsicht ansicht) {
  for (const auto& art : s_betraege)
    f(ansicht.IsMandantActive() ? art.Key : L"gp" + art.Key, m_betraege[ansicht].*art.Betrag, art.SinceVersion);
}

void Y_AbzTabEntry::Fields(Y_Fields& f, Y_Archive& archive) {
  if (f.Version(StaticClassName(), 3) == 0) return;
  // These fields have no keys, so their order is the format. A field added later needs the version
  // it came with, as m_doppel has its 3, or older records would be read out of step.
  f({}, m_kid);
  f({}, m_kurzBez);
  f({}, m_timeStamp);
  f({}, m_langBez);
  f({}, m_mwstId);
  f({}, m_mwstPrz);
  f({}, m_doppel, 3);
  BetragFields(f, Y_LumoAnsicht::Mandant());
  BetragFields(f, Y_LumoAnsicht::Gp());
  // The flag goes ahead of the state, so that a reader knows whether one follows. The loading
  // constructor leaves m_status empty, and a false flag leaves it so.
  bool mitStatus = m_status.has_value();
  f({}, mitStatus);
  if (mitStatus) f({}, f.IsLoading() ? m_status.emplace() : *m_status);
  OwnFields(f, archive);
}

int Y_AbzTabEntry::OwnVersion(Y_Fields& f, int current) const { return f.Version(ClassName(), current, f.Free, 5); }

void Y_AbzTabEntry::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  Y_Fields f = Y_Fields::ToArchive(archive);
  // Y_Fields needs references it could write to. When storing, it only takes the values from them.
  const_cast<Y_AbzTabEntry*>(this)->Fields(f, archive);
}

void Y_AbzTabEntry::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  Y_Fields f = Y_Fields::FromArchive(archive);
  Fields(f, archive);
}

// ---- Exchange item

bool Y_AbzTabEntry::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* values = YItemClass(item);
  return values && BaseDataToExchangeItem(*values, info);
}

bool Y_AbzTabEntry::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  const Y_ExchangeItemClass* values = YItemClass(item);
  return values && YReadItem(item, [&] { return BaseDataFromExchangeItem(*values, info); });
}

Y_LStringW Y_AbzTabEntry::GetMwstKurzBez(const Y_ID& kid) {
  const IMWSTKey* key = YGetMWSTKeySystemServer().GetEntry(kid);
  return YGetKurzBez(key).GetValue();
}

// The sums have no key.
bool Y_AbzTabEntry::ReadMwstKey(const Y_ExchangeItemClass& item, const Y_LStringW& key, Y_ID& kid) const {
  const Y_MwstSettings* settings = GetMwstSettings();
  Y_LStringW kurzBez;
  Y_ID genannter;
  YReadValue(item, key, kurzBez);
  YReadValue(item, key + L"id", genannter);
  const bool gefunden = settings && settings->FindMwstKey(kurzBez, genannter);
  // A key that is not found leaves the id empty, also when an error is reported.
  kid = gefunden ? genannter : Y_ID();
  if (gefunden || kurzBez.IsEmpty()) return true;
  // Tells a key that the system knows, but the settings of this document do not, from one that is
  // unknown altogether. Without a table there are no settings, so a named key always ends here.
  const bool bekannt = YGetMWSTKeySystemServer().GetEntryByKurzBez(kurzBez);
  return YReportError(bekannt ? Y_LStringW(L"ERF_ERR_MWST_SETTINGS_NOT_SUPPORTED") : L"ERF_ERR_MWST_NOT_FOUND_KEY",
                      {kurzBez});
}

void Y_AbzTabEntry::ItemFields(Y_Fields& f) {
  // Read into a copy, because the id may be taken only after the check at the end. An item without
  // an id leaves the row its own.
  Y_ID kid = m_kid;
  double mwstPrz = m_mwstPrz.GetValue();
  f(L"id", kid);
  f(L"kurzbezeichnung", m_kurzBez);
  f(L"aenderungsdatum", m_timeStamp);
  f.WriteOnly(L"mwstkey", GetMwstKurzBez(m_mwstId));  // a reader has to find it
  f.WriteOnly(L"mwstkeyid", m_mwstId);
  f(L"mwstprz", mwstPrz);
  f(L"doppel", m_doppel);
  BetragFields(f, Y_LumoAnsicht::Gp());
  BetragFields(f, Y_LumoAnsicht::Mandant());
  if (!f.IsLoading()) return;
  // Zero has to be written out in the item, as an empty text counts as missing. A failure noted
  // here makes BaseDataFromExchangeItem return false through HasFailed.
  for (const Y_LumoAnsicht ansicht : y_beideAnsichten)  // without it, less would be asked for, or deducted
    if (const Y_LStringW key = YKey(ansicht, L"nettopreis"); f.GetText(key).IsEmpty())
      f.Fail(L"YAPPFW_ERR_MISSING_XVALUE", {key});
  m_mwstPrz = mwstPrz;
  // Ids must be unique within a table. If the item names 17 and the table already has a row 17,
  // this row keeps the id it began with.
  if (kid.IsValid() && !(m_table && m_table->pFindKey(kid))) m_kid = kid;
}

bool Y_AbzTabEntry::BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  item.AddVersionEntry(1, StaticLowerClassName());
  Y_Fields f = Y_Fields::ToItem(&item, info);
  const_cast<Y_AbzTabEntry*>(this)->ItemFields(f);
  return YAddList(item, L"langbezeichnung", m_langBez, info) &&
         (!m_status || YAddObject(item, L"positionsstatus", *m_status, info));
}

bool Y_AbzTabEntry::BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  if (item.CheckVersionRange(StaticLowerClassName(), 1, 1) < 1) return false;
  Y_Fields f = Y_Fields::FromItem(&item, info);
  ItemFields(f);
  // On false the row already holds the values from ItemFields, but neither the long text nor the
  // state of the item.
  if (!YRequiredValue(item, L"mwstkey") || !ReadMwstKey(item, L"mwstkey", m_mwstId)) return false;
  f(L"langbezeichnung", m_langBez);
  f(L"positionsstatus", m_status.emplace(1));  // one piece, unless the item knows more
  return !f.HasFailed();
}
