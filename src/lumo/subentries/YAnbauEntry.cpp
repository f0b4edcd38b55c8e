/*
 * Decides where an attachment takes its technical data from: a service-based one answers with its
 * own, another asks the construction it belongs to, and under any other position the answer is
 * empty. The remaining methods take the attachment through its life: insertion, change of kind,
 * copying and import. The service-based flag sits in m_technikStatus, so that has to be filled
 * before these answers hold.
 */
#include "lumo/subentries/YAnbauEntry.h"

#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YAnbauZuschlaege.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"

Y_AnbauEntry::Y_AnbauEntry(const Y_ID& kid, IPositionEntry* owner) : Y_KonstruktivKind(kid, owner) {
  // The constructor without an id leaves this out, as loading or copying fills the entry there.
  InitPreisBasis(Y_AtArtikelPreisBasis::VKPreis());
}

const Y_KonstruktionsEntry* Y_AnbauEntry::GetKonstruktion() const {
  // Null as well when there is no owner, so callers test the result before use.
  return dynamic_cast<const Y_KonstruktionsEntry*>(m_owner);
}

Y_ArchiveRef Y_AnbauEntry::GetTechnikdaten() const {
  if (HasOwnTecData()) return Y_KonstruktivKind::GetTechnikdaten();
  return GetKonstruktion() ? GetKonstruktion()->GetTechnikdaten() : Y_ArchiveRef();
}

Y_ArchiveRef Y_AnbauEntry::GetGrunddaten() const {
  if (HasOwnTecData()) return Y_KonstruktivKind::GetGrunddaten();
  return GetKonstruktion() ? GetKonstruktion()->GetGrunddaten() : Y_ArchiveRef();
}

Y_LStringW Y_AnbauEntry::GetGrunddatenKurzBez() const {
  if (HasOwnTecData()) return m_grunddatenKurzBez;
  return GetKonstruktion() ? GetKonstruktion()->GetGrunddatenKurzBez() : Y_LStringW();
}

const Y_BelegEinstellung* Y_AnbauEntry::GetBelegEinstellung() const {
  // Even a service-based attachment takes these from its construction.
  return GetKonstruktion() ? GetKonstruktion()->GetBelegEinstellung() : nullptr;
}

Y_ObjKalkKey Y_AnbauEntry::GetObjKalkKey(int version) const {
  if (m_materialListe.IsEmpty()) return Y_KonstruktivKind::GetObjKalkKey(version);  // else each material has its own
  YForbiddenCall(L"Anbauentry with Matlist");
  return {};
}

bool Y_AnbauEntry::AfterInsert(const Y_LumoCopySettings* copy) {
  // The steps run in this order and stop at the first failure, so the VAT is not resolved when the
  // schemata fail.
  return m_owner && Y_EntrySteps::ApplySchemata(*this, copy) && Y_EntrySteps::ResolveMwst(*this, copy);
}

bool Y_AnbauEntry::ChangePosArtTo(std::unique_ptr<Y_PosTabEntryArt> art) {
  // Copied first, because the base call replaces the kind and the surcharges are adapted by
  // comparison with the old one.
  const auto bisher = m_posArt->CreateCopy();
  return Y_KonstruktivKind::ChangePosArtTo(std::move(art)) && YGiveArtToZuschlaege(*this, *bisher);
}

void Y_AnbauEntry::CopyKindFrom(const IPosTabEntry& other) {
  Y_KonstruktivKind::CopyKindFrom(other);
  // The cast is unchecked: other must be an attachment.
  const auto& quelle = static_cast<const Y_AnbauEntry&>(other);
  m_anbauTyp = quelle.m_anbauTyp;
  m_massVorgaben = quelle.m_massVorgaben;
}

bool Y_AnbauEntry::CopyFromImportedPosTabEntry(const IPosTabEntry* other) {
  const Y_ExchangeItemClass* daten = CopyImportedBaseData(other, {L"servicebased", L"technikauswertart"});
  if (!daten) return false;
  const Y_TeilLeser teile(*daten, nullptr);
  // A failure here does not stop the import; it is remembered and returned at the end.
  const bool ok = teile.Pflicht(L"technikauswertart", m_auswertArt);
  // Without the flag, or with false, the parts below are not expected.
  if (bool eigene = false; !YReadValue(*daten, L"servicebased", eigene) || !eigene) return ok;
  if (!teile.Daten(L"gddaten", m_grunddaten) || !teile.Daten(L"tecdaten", m_technikdaten) ||
      !teile.Pflicht(L"technikposstatus", m_technikStatus) || !teile.Pflicht(L"anbau_massvorgaben", m_massVorgaben))
    return false;
  Y_LStringW modul, sektion, klasse;
  YReadValue(*daten, L"teckey_class", klasse);
  // HasOwnTecData relies on the status read just above. The key is replaced only if module and
  // section are both present; the class may stay empty.
  if (HasOwnTecData() && YReadValue(*daten, L"teckey_module", modul) && YReadValue(*daten, L"teckey_section", sektion))
    m_technicKey = Y_TechnikModulKey(modul, sektion, klasse);
  return ok;
}
