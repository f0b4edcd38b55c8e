#include "lumo/checkers/YBestellungsPosTabEntrySettingsChecker.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/pricebases/IAuswerteBasis.h"
#include "lumo/prices/YPosTabEntryPreis.h"
#include "lumo/settlement/YPosTabEntryPreisManager.h"
#include "lumo/status/YPositionsStatus.h"
#include "lumo/subentries/IFolgeZubehoerEntry.h"
#include "lumo/subentries/IPosExtensionEntry.h"
#include "lumo/subentries/IZubehoerEntry.h"
#include "lumo/subentries/YAnbauZuschlaege.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"
#include "platform/calc/YAtArtikelPreisBasis.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/YRabattschema.h"

namespace {
bool DropRabatte(IPosTabEntry& entry, bool keepsGetippte) {
  const auto preis = entry.CreatePreisBearbeiter(Y_LumoAnsicht::Mandant(), Y_PosTabEntryPreis::Default());
  if (!preis)
    return YReportError(L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED",
                        {Y_LumoHelper::GetPosTabEntryIdentification(&entry, true)});
  bool changed = false;  // of the entry alone: the editor of a window would take those of its colours along
  const bool ok = (keepsGetippte && preis->GetRabattBasis().IsHandEingabe()) ||
                  preis->Y_PosTabEntryPreis::ChangeRabattProzentExternTo(changed);
  return (keepsGetippte || preis->ChangeRabattProzentInternTo(0.0, changed)) && ok;  // a typed price is held as one
}

// 45.00 that were agreed for a thousand screws at 0.05 show as no discount on one.
void DropRestDesRabatts(IPosTabEntry& entry) {
  Y_ArtikelPreis& preis = entry.GetDaten().m_artikelPreis;
  auto vereinbarung = preis.GetVereinbarung();
  if (!vereinbarung || vereinbarung->Mandant.KorrGrundPreis.IsNull()) return;
  for (Y_PreisWerte* const werte : {&vereinbarung->Mandant, &vereinbarung->Gp}) {
    werte->KorrGrundPreis = {};
    werte->KorrArtikelPreis = werte->GrundPreis.ToDouble() * (1 - werte->RabattProzentExtern / 100);
  }
  preis.SetVereinbarung(vereinbarung);
}

void Change(IPosTabEntry& entry, const auto& change) {
  if (entry.IsPosition()) change(static_cast<IPositionEntry&>(entry));
  else if (entry.IsZubehoer()) change(static_cast<IZubehoerEntry&>(entry));
  else if (entry.IsFolgeZubehoer()) change(static_cast<IFolgeZubehoerEntry&>(entry));
  else change(static_cast<IPosExtensionEntry&>(entry));
}

// An entry keeps its basis when the other one has no price to tell, and an article without the texts of its record (the
// shutter of an older document, say) does so always. A supplier must not read the customer's price either way.
void SwitchToEinkaufsPreis(IPosTabEntry& entry) {
  const Y_AtArtikelPreisBasis einkauf = Y_AtArtikelPreisBasis::EKPreis();
  Y_Error meldungen;
  {
    const Y_ErrorHandlerCookie cookie(meldungen);
    Change(entry, [&](auto& kind) { kind.SetPreisBasis(einkauf.Get()); });
  }
  if (entry.GetPreisBasis() == einkauf || !entry.Supports(einkauf.Get()))
    return YGetActiveErrorHandler().HandleHints(meldungen);
  Y_PosTabEntryDaten& daten = entry.GetDaten();
  if (!Y_PosTabEntryPreisManager(&entry).ChangePreisBasisToEinkaufsPreis(daten.m_artikelPreis)) return;
  daten.m_preisBasis = einkauf;
  entry.SetDirty(IPosTabEntry::CausePreis);
}

// No sales document offers the purchase price as a basis. What is made of materials and times has no other price than
// the calculated one.
void SwitchToVerkaufsPreis(IPosTabEntry& entry) {
  const IAuswerteBasis* const auswertung = entry.GetArtikelPreis().GetAuswerteBasis();
  const bool kalkuliert = auswertung && auswertung->IsMaterialUndZeitenAuswertung();
  const auto verkauf = kalkuliert ? Y_AtArtikelPreisBasis::Kalkulation() : Y_AtArtikelPreisBasis::VKPreis();
  if (entry.GetPreisBasis().IstArtikelEKPreis() && entry.Supports(verkauf.Get()))
    Change(entry, [&](auto& kind) { kind.SetPreisBasis(verkauf.Get()); });
}

// A purchase order has put an end to them.
bool TakeRabatteDesKunden(IPosTabEntry& entry) {
  Y_Rabattschema schema;
  return entry.GetRabattSchema(schema) ? entry.ApplyRabattSchema(schema, true)
                                       : YReportError(L"ERF_ERR_CURRENT_RABATTSCHEMA_NOT_FOUND");
}

// Those of one document have, also in the copy that an editor holds. What was read from a file may come from any other,
// which has the same line when both were made from one order, but not the same pieces of it.
bool HaveSelbenLieferanten(const IPosTabEntry& kopie, const IPosTabEntry& quelle) {
  const Y_PosTab *const ziel = kopie.GetPosTab(), *const herkunft = quelle.GetPosTab();
  if (!ziel || !herkunft || herkunft == ziel) return ziel && herkunft;
  const IBeleg* const beleg = ziel->GetOwner();
  const auto* const zeile = dynamic_cast<const IPositionEntry*>(&quelle);
  const IPositionEntry* const eigene = zeile && beleg && herkunft->GetOwner() == beleg
                                           ? beleg->GetPositionsDaten()->pFindPosition(zeile->GetKid())
                                           : nullptr;
  return eigene && eigene->GetPosState() && zeile->GetPosState() &&
         std::ranges::any_of(eigene->GetPosState()->GetConstIterator(), [&](const Y_StueckStatus& stueck) {
           return zeile->GetPosState()->FindStueck(stueck.GetKid());
         });
}

// What the customer gets for nothing is bought all the same.
void ShowVerborgenes(IPosTabEntry& entry) {
  if (!entry.IsVerborgen()) return;
  Change(entry, [](auto& kind) {
    if constexpr (requires { kind.SetPreisDarstellung({}); })
      kind.SetPreisDarstellung(Y_AtZubehoerPreisDarst::EinzelPreis().Get());
  });
}
}  // namespace

void Y_BestellungsPosTabEntrySettingsChecker::KeepGetipptes(const IPosTabEntry& entry) {
  m_gekaufter = entry.UseBestellMode() && entry.GetPreisBasis().IstArtikelEKPreis() ? &entry : nullptr;
  m_warVerborgen = entry.IsVerborgen();
}

bool Y_BestellungsPosTabEntrySettingsChecker::DoWork(IPosTabEntry* entry, const X_Id& datengeber) {
  if (!entry) return false;
  m_datengeber = datengeber == X_Id(Y_KidFactory::GetKidKeinenEintrag()) ? X_Id() : datengeber;
  const bool ok = [&] {
    const Y_ErrorHandlerCookie cookie(m_error);
    return entry->Visit(*this);
  }();
  if (!ok) return false;
  YGetActiveErrorHandler().HandleHints(m_error);  // such as a purchase price that nobody can tell
  m_error.ClearErrors();
  return true;
}

bool Y_BestellungsPosTabEntrySettingsChecker::DoWorkForCopy(IPosTabEntry& kopie, const IPosTabEntry& quelle) {
  m_verkauf = !kopie.UseBestellMode();
  m_AusVerkauf = !quelle.UseBestellMode();
  const bool bestelltePosition = !m_verkauf && kopie.IsPosition();  // its discounts are those of its new supplier
  if (bestelltePosition && HaveSelbenLieferanten(kopie, quelle)) KeepGetipptes(quelle);
  return (m_verkauf == m_AusVerkauf && !bestelltePosition) || DoWork(&kopie);
}

bool Y_BestellungsPosTabEntrySettingsChecker::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  constexpr Kinds parents = AnyArtikel | KonstruktionsEntry | AnyZubehoer;
  if (!(kind & (parents | AnyStueckListe | AnbauEntry | ZuschlagFaktorEntry))) return true;  // sums are articles by now
  const bool erneuert = m_gekaufter == &entry;  // the module's record may just have changed its basis and its display
  const bool gekauft = m_gekaufter && (erneuert || entry.GetPreisBasis().IstArtikelEKPreis());
  const bool bleibtVerborgen = gekauft && (m_warVerborgen || !erneuert);
  if (!m_verkauf && !bleibtVerborgen) ShowVerborgenes(entry);
  if (!DropRabatte(entry, gekauft)) return false;
  if (!gekauft) DropRestDesRabatts(entry);
  if (m_AusVerkauf && entry.GetPreisBasis().IstArtikelEKPreis()) {
    Y_PosTabEntryPreisManager(&entry).ChangePreisBasisToEinkaufsPreis(entry.GetDaten().m_artikelPreis);
    entry.SetDirty(IPosTabEntry::CausePreis);
  }
  if (m_verkauf) SwitchToVerkaufsPreis(entry);
  else SwitchToEinkaufsPreis(entry);
  if (m_verkauf && !TakeRabatteDesKunden(entry)) return false;
  if (!(kind & parents)) return true;
  DropForeignChildren(entry);
  return VisitChildren(entry, m_error);
}

bool Y_BestellungsPosTabEntrySettingsChecker::DoesDatengeberMatch(const IPosTabEntry& entry) const {
  return m_datengeber.IsNull() || m_datengeber == entry.GetIdDatengeber();
}

// Without their hooks: the children are copies, and what they name outside belongs to their sources.
void Y_BestellungsPosTabEntrySettingsChecker::DropForeignChildren(IPosTabEntry& entry) const {
  const auto drop = [&](auto* children) {
    for (int i = children->Anzahl(); i-- > 0;)
      if (!DoesDatengeberMatch(*children->pElement(i))) {
        children->RemoveAt(Y_ListPos(i));
        entry.SetDirty(IPosTabEntry::CauseSubPosition);
      }
  };
  if (entry.IsZubehoer()) return drop(static_cast<IZubehoerEntry&>(entry).GetFolgeZubehoerListe());
  Y_PosExtensionListe* const extensions = static_cast<IPositionEntry&>(entry).GetPosExtensionListe();
  Y_Kid_Array verwaiste;  // the surcharges of foreign attachments, which seem to have the supplier of the position
  for (const IPosExtensionEntry* anbau : *extensions)
    if (anbau->IsAnbauEntry() && !DoesDatengeberMatch(*anbau))
      for (const IPosExtensionEntry* zuschlag : YGetZuschlaege(*extensions, anbau))
        verwaiste.AddTail(zuschlag->GetKid());
  for (const Y_ID& kid : verwaiste)
    if (Y_ListPos pos; extensions->pFindKey(kid, pos)) extensions->RemoveAt(pos);
  drop(extensions);
  drop(static_cast<IPositionEntry&>(entry).GetZubehoerListe());
}
