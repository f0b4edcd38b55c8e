/*
 * Master data reach a free article or free accessory here in two ways: InitPreisUndText fetches
 * discounts, price and, for a template, the long text, while UpdateZuordnungsDaten renews what the
 * sales article assigns, such as internal number, accounts and discounts. Both work through a
 * Y_StammdatenLeser and give up at the first required step that fails. m_vorlage steers the first
 * way, so it goes along with copies and is listed among the fields.
 */
#include "lumo/entries/YFreeKind.h"

#include "lumo/entries/YEntryRow.h"
#include "lumo/entries/YStammdatenLeser.h"
#include "lumo/managers/YPosTabEntryTextManager.h"
#include "lumo/postab/YPosTab.h"
#include "platform/appfw/YYappfwModulHelper.h"

template <class Base>
bool Y_FreeKind<Base>::SetTextBasis(const Y_LStringW&) {
  return YForbiddenCall();
}

template <class Base>
void Y_FreeKind<Base>::CopyKindFrom(const IPosTabEntry& other) {
  Base::CopyKindFrom(other);
  // The cast is not checked: other must be of this same kind with the same Base.
  m_vorlage = static_cast<const Y_FreeKind&>(other).m_vorlage;
}

template <class Base>
void Y_FreeKind<Base>::ItemFields(Y_Fields& f) {
  f(L"vkartikelid", this->m_artikelId);
  if (this->IsPosition()) f(L"elementkennung", this->m_elementKennung);
  f(L"montageart", this->m_montageArt);
  f(L"isvorlage", m_vorlage);
}

template <class Base>
void Y_FreeKind<Base>::SkipOldTextDaten(Y_Archive& archive) {
  // The temporary takes the blob only to move the archive past it; its content is dropped.
  X_Blob().LoadFromArchive(archive);
}

// Its text is the user's own, so no symbol says that it was typed. At the unit price of a free position there is one
// only for the sum of all that belongs to it.
template <class Base>
void Y_FreeKind<Base>::FillRow(Y_EntryRow& row, Y_LumoAnsicht ansicht) const {
  Base::FillRow(row, ansicht);
  row.LangTextSymbol = {};
  row.ArtikelPreisSymbol.Mode = row.Normal;
  const Y_PosTab* posTab = this->GetPosTab();
  // Without a table the symbol is cleared as well; it stays only where the table shows nothing but
  // positions.
  if (this->IsPosition() && !(posTab && posTab->IsModeSet(Y_PosTab::ShowNurPositionen))) row.EinzelPreisSymbol = {};
}

template <class Base>
bool Y_FreeKind<Base>::InitPreisUndText(const Y_StammdatenLeser& leser, const Y_BelegEinstellung* einstellung,
                                        Y_PosTabEntryTextManager&& manager) {
  if (!leser.Rabatt(this->m_artikelId)) return false;
  leser.ReadPreisBasis(this->m_preisBasis);
  if (!leser.ArtikelPreis(m_vorlage ? einstellung : nullptr)) return false;
  if (!m_vorlage) return true;
  if (!leser.Check(manager.InitLangText(this->m_langText, this->m_textBasis, &leser.Data()), manager.GetError()))
    return false;
  // Reached only once the new text has passed the check, so a failed one is not marked as current.
  this->SetLangTextAktuell();
  return true;
}

template <class Base>
bool Y_FreeKind<Base>::UpdateZuordnungsDaten(Y_ExchangeItemClass* data, const Y_MultiState& zuordnungen,
                                             const Y_MultiState&, Y_ErrorLog& log) {
  return Y_StammdatenLeser::Run(*this, data, log, [&](Y_StammdatenLeser& leser) {
    if (!leser.Require(L"kid_vkartikel", this->m_artikelId)) return false;
    leser.Read(L"nrintern", this->m_artikelNrIntern);
    leser.Read(L"kid_dbschema", this->m_dbSchema);
    leser.Read(L"dienstleistung", this->m_dienstleistung);
    if (this->IsZubehoer()) leser.Read(L"zubskizzedrucken", this->m_skizzeDrucken);
    // Delivery data are overwritten only if the reader does not keep the order data for these
    // assignments.
    if (!leser.KeepsBestellDaten(zuordnungen)) this->LieferInfoFromStammdaten(leser.Data());
    return this->KontierungFromStammdaten(leser.Data()) && leser.Rabatt(this->m_artikelId, zuordnungen);
  });
}

// The header declares these two as extern, so the bodies are instantiated here alone. Another Base
// needs a line in both places, or its users will not link.
template class Y_FreeKind<Y_ArtikelPosition>;
template class Y_FreeKind<Y_ArtikelKind<Y_SubPositionEntry>>;
