#include "lumo/entries/YPositionEntry.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/managers/YPosTabEntryManager.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/production/YPosTabEntryGewicht.h"
#include "lumo/production/YPosTabEntryZeit.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/totals/YJeAnsicht.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/appfw/YQuendIdentity.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/trade/YBelegTermin.h"
#include "platform/trade/YGeldServer.h"

// ---- Construction and copies

Y_PositionEntry::Y_PositionEntry(Y_PosTab* posTab) : Y_PosTabEntryBasis({}), m_posTab(posTab) {
  m_skizzeDrucken = true;
  Init();
}

Y_PositionEntry::Y_PositionEntry(const Y_ID& kid, Y_PosTab* posTab) : Y_PositionEntry(posTab) {
  m_kid = kid;
  SetEmpty();
}

Y_PositionEntry::Y_PositionEntry(const Y_ID& kid, const Y_LStringW& isoWaehrungsCode) : Y_PositionEntry(nullptr) {
  m_kid = kid;
  if (const Y_Waehrung* const waehrung = YGetWaehrungsServer().GetStdWaehrung(isoWaehrungsCode))
    for (const Y_LumoAnsicht ansicht : y_beideAnsichten) PutWaehrung(ansicht, *waehrung);
}

Y_PositionEntry::~Y_PositionEntry() = default;

void Y_PositionEntry::SetEmpty() {
  Y_PosTabEntryBasis::SetEmpty();
  ChangeStateTo(std::make_unique<Y_PositionsStatus>(1));
}

bool Y_PositionEntry::IsZeile() const { return m_posTab && m_posTab->IsZeile(this); }

void Y_PositionEntry::CopyEbenenDatenFrom(const Y_PosTabEntryBasis& source) {
  const auto& position = static_cast<const Y_PositionEntry&>(source);
  const bool ausKopie = m_status && m_kid == position.m_kid && IsZeile();
  auto seither = ausKopie ? position.CreateStateSeither(*this) : nullptr;
  m_status = position.m_status ? position.m_status->CreateCopy() : nullptr;
  m_statusBeiKopie.Remember(position.m_statusBeiKopie, ausKopie ? nullptr : m_status.get(),
                            [&] { return ausKopie || position.IsZeile(); },
                            {position.m_kid, position.GetBeleg() ? position.GetBeleg()->GetKid() : Y_ID()});
  if (seither) ChangeStateTo(std::move(seither));
  m_hinweis = position.m_hinweis;
  m_lieferTermin = position.m_lieferTermin;
  m_montageTermin = position.m_montageTermin;
  if (ausKopie) return;  // which may be older than a sum or a variant that refers to it
  m_sumPosRefs = position.m_sumPosRefs;
  m_variantenRefs = position.m_variantenRefs;
  m_gefragterPreis = position.m_gefragterPreis;
}

bool Y_PositionEntry::CopyFromLvTabEntry(const ILvTabEntry*) {
  return Y_YappfwModulHelper::ReportFunctionCallToDefaultImplementation();
}

bool Y_PositionEntry::SetBasePosTabEntryData(const Y_ExchangeItemClass& data, const Y_MultiState& states,
                                             Y_ErrorLog& log) {
  const int fehler = log.GetNbrOfErrors();
  const bool ok = DatenFromStammdaten(data, log);
  if (log.GetNbrOfErrors() > fehler) return false;  // no article at all

  bool vomService = false;
  Y_LStringW text;
  YReadValue(data, L"service_obj", vomService);
  if (vomService && YReadValue(data, L"artikel_nr", text) && !text.IsEmpty()) m_artikelNr = text;

  if (!YReadValue(data, L"notiz", text)) return ok;
  const bool vonAussen = states.GetStates() != 0;  // whatever the format, what its sender has noted stays
  if (!vonAussen || m_notiz.IsEmpty()) m_notiz = text;
  else if (!text.IsEmpty()) m_notiz += GetNotizNewLineText() + text;
  return ok;
}

// ---- What it tells

const IBeleg* Y_PositionEntry::GetBeleg() const { return m_posTab ? m_posTab->GetOwner() : nullptr; }
IBeleg* Y_PositionEntry::GetBeleg() { return m_posTab ? m_posTab->GetOwner() : nullptr; }
Y_LStringW Y_PositionEntry::GetPosArtKurzBez() const { return m_posArt->GetPosArtKurzBez(); }

Y_Termin Y_PositionEntry::GetLieferTermin() const {
  if (m_lieferTermin.IsSet() || !GetBeleg()) return m_lieferTermin;
  return GetBeleg()->GetLieferTermin();
}

Y_Termin Y_PositionEntry::GetMontageTermin() const {
  if (m_montageTermin.IsSet() || !GetBeleg()) return m_montageTermin;
  return GetBeleg()->GetMontageTermin();
}

bool Y_PositionEntry::GetObjInfo(Y_QuendObjInfo& info, int) const {
  info.SetKid(m_kid);
  info.SetTyp(ClassName());
  info.SetNr(m_posNbr.ToString());
  info.SetNrIntern(m_posNbrArchitekt.ToString());  // where hosts look for it
  info.SetBezeichnung(m_artikelNr);
  info.SetIdentText(Y_LumoHelper::GetPosTabEntryIdentification(this, true));
  return true;
}

bool Y_PositionEntry::GetQuendIdentity(Y_QuendIdentity& identity, int flags) const {
  return identity.SetOwnObject(Y_AtQuendIdentity::Pos(), *CreateObjInfo(flags));
}
std::unique_ptr<Y_QuendObjInfo> Y_PositionEntry::CreateObjInfo(int flags) const { return YCreateObjInfo(*this, flags); }
std::unique_ptr<Y_QuendIdentity> Y_PositionEntry::CreateQuendIdentity(int flags) const {
  return YCreateQuendIdentity(*this, flags);
}

// ---- Changes

void Y_PositionEntry::SetDirty(AT_CauseForDirty cause) {
  if (IsSchemaCause(cause)) return m_zubehoere.SetDirty(CauseKalkSchema);  // comes from hosts, for these only
  if (cause == CauseMenge || cause == CauseKopie) m_zubehoere.SetDirty(CauseOwnerMenge);
  if (cause == CauseDienstleistung || cause == CauseStueck) {
    const AT_CauseForDirty weiter = cause == CauseStueck ? CauseOwnerStueck : cause;
    m_extensions.SetDirty(weiter);
    m_zubehoere.SetDirty(weiter);
  }
  if (cause == CauseStueck) m_dirty.SetState(DirtyMaterial);
  if (cause == CauseKopie) m_dirty.SetState(DirtyPreis);
  Y_PosTabEntryBasis::SetDirty(cause);
}

void Y_PositionEntry::SetPosNbr(const Y_PosNummer& nummer) {
  if (!GetBeleg()) return;
  const auto istZuLang = [&] {
    return Y_PosTabEntryManager::ValidatePosNbrLength(m_posNbr, GetBeleg()->GetBelegArt());
  };
  const bool warZuLang = istZuLang();
  PutNummer(m_posNbr, nummer);
  if (istZuLang() != warZuLang) SetDirty(CauseFehler);
  SetDirty(CauseBaseData);
}

void Y_PositionEntry::SetPosNbr(const Y_LStringW& text) {
  if (Y_PosNummer nummer = m_posNbr; GetBeleg() && ParsePosNbr(text, nummer)) SetPosNbr(nummer);
}

void Y_PositionEntry::SetPosNbrArchitekt(const Y_PosNummer& nummer) {
  PutNummer(m_posNbrArchitekt, nummer);
  SetDirty(CauseBaseData);
}

void Y_PositionEntry::SetPosNbrArchitekt(const Y_LStringW& text) {
  if (Y_PosNummer nummer = m_posNbrArchitekt; ParsePosNbr(text, nummer)) SetPosNbrArchitekt(nummer);
}

void Y_PositionEntry::PutNummer(Y_PosNummer& eigene, const Y_PosNummer& nummer) {
  eigene = nummer;
  if (m_posTab) m_posTab->NummerGeaendert(*this);
}

bool Y_PositionEntry::SetHinweisText(const Y_SingleLanguageRTFText& text) {
  m_hinweis = text;
  SetDirty(CauseBaseData);
  return true;
}

bool Y_PositionEntry::ChangePosArtTo(std::unique_ptr<Y_PosTabEntryArt> art) {
  const auto bisher = m_posArt->CreateCopy();
  return Y_PosTabEntryBasis::ChangePosArtTo(std::move(art)) && m_extensions.SetPosArt(m_posArt.get(), bisher.get()) &&
         m_zubehoere.SetPosArt(m_posArt.get(), bisher.get());
}

// An accessory with a line and a price of its own keeps its keys.
void Y_PositionEntry::ChangeMwstTo(const Y_ID& mwst, const Y_ID& mwst2) {
  Y_PosTabEntryBasis::ChangeMwstTo(mwst, mwst2);
  for (IPosExtensionEntry* extension : m_extensions) GiveMwst(*extension);
  for (IZubehoerEntry* zubehoer : m_zubehoere)
    if (zubehoer->IsVerrechnet() && !zubehoer->IsSummiertesZubehoer()) GiveMwst(*zubehoer);
}

bool Y_PositionEntry::ChangeLvPosInfoTo(std::unique_ptr<Y_QuendObjInfo> info) {
  if (Y_PosNummer nummer = m_posNbrArchitekt; info) {
    nummer.Restore(info->GetNr());  // as the tender has it, even with too many digits to count on from
    SetPosNbrArchitekt(nummer);
  }
  return Y_PosTabEntryBasis::ChangeLvPosInfoTo(std::move(info));
}

// ---- Prices and editors

Y_Currency Y_PositionEntry::GetAuszuweisendenGesamtPreis(Y_LumoAnsicht ansicht) const {
  return GetGesamtPreisIntern(ansicht);
}

bool Y_PositionEntry::HasVerrechnetenErgAnteil() const { return m_extensions.Any(&IPosTabEntry::IsVerrechnet); }

bool Y_PositionEntry::HasVerrechnetenZubAnteil() const {
  return std::ranges::any_of(m_zubehoere,
                             [](const IZubehoerEntry* z) { return z->IsVerrechnet() && !z->IsSummiertesZubehoer(); });
}

bool Y_PositionEntry::BerechneEinzelPreisSymbol() const {
  if (!HasChildren()) m_preisSymbol = Y_AtLumoSymbol::NoSymbol();
  else if (HasVerrechnetenZubAnteil() || HasVerrechnetenErgAnteil()) m_preisSymbol = Y_AtLumoSymbol::ArrowTrBold();
  else m_preisSymbol = Y_AtLumoSymbol::ArrowRBold();
  return true;
}

Y_Currency Y_PositionEntry::GetVerrechneteAnteile(Y_LumoAnsicht ansicht) const {
  return m_extensions.GetVerrechnetenPreisAnteil(ansicht) + m_zubehoere.GetVerrechnetenPreisAnteil(ansicht);
}

Y_BEARBEITER(Y_PositionEntry, Positions, Y_PositionsPreis, Y_PositionsMenge, Y_PositionsZeit, Y_PositionsGewicht)

std::unique_ptr<Y_PositionsMenge> Y_PositionEntry::CreatePositionsMengenBearbeiter(bool withSubPositions) {
  return YAlsBearbeiter<Y_PositionsMenge>(CreateMengenBearbeiter(withSubPositions));
}
