/*
 * Builds the answer to the bill entry held in m_lvEntry as a free-standing object that the caller
 * owns. For articles and accessories the data is fetched from the article module by id, completed
 * by commands that may ask the user, and then decides which kind of object is made; constructions,
 * texts, subtotals, variants and copies take shorter ways. Positions made alone finish in Link,
 * which copies from the bill entry last. Failure travels as a null pointer through the steps, and
 * unique_ptr drops whatever was half built.
 */
#include "lumo/boq/YLvFolgePosAnlageManager.h"

#include "lumo/checkers/YRegionSettings.h"
#include "lumo/entries/YArtikelEntry.h"
#include "lumo/entries/YFreeArtikelEntry.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/entries/YTextEntry.h"
#include "lumo/entries/YZwSumEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/managers/YErfassungsManager.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/services/YLumoCmdCtrl.h"
#include "lumo/services/YServiceCall.h"
#include "lumo/subentries/YFreeZubehoerEntry.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YStepLog.h"

using Manager = Y_LvFolgePosAnlageManager;
using Factory = Y_PosTabEntryFactory;

namespace {
// The entry for what the article module says that the article is; null: it does not say.
template <class Entry, class Owner>
std::unique_ptr<Entry> CreateNachArt(Owner* owner, const Y_ExchangeItemClass* daten, Y_ErrorLog& log, auto technik,
                                     auto frei, auto artikel) {
  // Both keys have to be there, even if they say no. Without this check ist would read an absent
  // key as false, and an ordinary article would come of data that says nothing about its kind.
  if (!daten || !Y_YappfwModulHelper::CheckXKeyPresence({L"technik", L"vorlage"}, daten, log)) return nullptr;
  const auto ist = [&](const Y_LStringW& key) {
    bool wert = false;
    return YReadValue(*daten, key, wert) && wert;
  };
  // The order decides when both flags are set: technik wins over vorlage.
  if (ist(L"technik")) return technik(owner);
  if (ist(L"vorlage")) return frei(owner);
  return artikel(owner);
}

// Has the user specify what an article or accessory leaves open, such as its colours. Null: cancelled, or see the log.
std::unique_ptr<Y_ExchangeItemClass> RunBefehle(std::unique_ptr<Y_ExchangeItemClass> daten, Y_PosTab* posTab,
                                                Y_ErrorLog& log, bool& abbruch) {
  // The commands work on the data through a raw pointer while ownership stays here. There are
  // three ways out: success moves the data on, a cancel gives null and adds nothing to the log,
  // and a failure adds the error of the commands to it.
  Y_LumoCmdCtrl befehle(posTab);
  if (befehle.ProcessNewArtikelCmd(daten.get(), abbruch)) return abbruch ? nullptr : std::move(daten);
  log.AddError(befehle.GetError());
  return nullptr;
}
}  // namespace

// ---- Positions

Manager::Position Manager::Link(Position position) const {
  // The order counts: DoAfterInsert completes the position first, and the data of the bill entry
  // is copied over the result. If either refuses, the position is destroyed with the parameter
  // that holds it.
  return position && position->DoAfterInsert() && position->CopyFromLvTabEntry(m_lvEntry) ? std::move(position)
                                                                                          : nullptr;
}
Manager::Position Manager::Fill(Position position, const Daten& daten, Y_ErrorLog& log) const {
  // Null for position or daten is accepted, so callers can pass on the result of an earlier step
  // untested. The master data goes in before Link, so that the bill entry has the last word.
  return position && daten && position->SetPosTabEntryData(*daten, log) ? Link(std::move(position)) : nullptr;
}

Manager::Position Manager::CreateArtikel(Y_PosTab* posTab, const Y_ID& kid, Y_ErrorLog& log, bool& abbruch) {
  const Daten daten = ImportArtikelData(posTab, kid, L"$Y_ArtikelEntry", log, abbruch);
  // Needs no test of daten: for null data CreateNachArt makes nothing, and Fill turns that into
  // null.
  return Fill(CreateNachArt<IPositionEntry>(
                  posTab, daten.get(), log, [](Y_PosTab* owner) { return Factory::CreateTechnikArtikelEntry(owner); },
                  &Factory::CreateFreeArtikelEntry, [](Y_PosTab* owner) { return Factory::CreateArtikelEntry(owner); }),
              daten, log);
}
Manager::Position Manager::CreateFreeArtikel(Y_PosTab* posTab, const Y_ID& kid, Y_ErrorLog& log, bool& abbruch) {
  const Daten daten = ImportArtikelData(posTab, kid, L"$Y_FreeArtikelEntry", log, abbruch);
  return daten ? Fill(Factory::CreateFreeArtikelEntry(posTab), daten, log) : nullptr;
}
Manager::Position Manager::CreateKonstruktion(Y_PosTab* posTab, const Y_ID& kid, Y_ErrorLog& log, bool& abbruch) {
  abbruch = false;  // the host may still have it set from the entry before
  // This import does not go through AskArtikelModul, which otherwise refuses to work without a
  // bill entry, so m_lvEntry is tested here.
  const Daten daten =
      m_lvEntry ? Y_ErfassungsManager(m_workSpace).ImportKonstruktionsData(posTab, kid, log, abbruch) : nullptr;
  return daten ? Fill(Factory::CreateKonstruktionsEntry(posTab), daten, log) : nullptr;
}
Manager::Position Manager::CreateText(Y_PosTab* posTab, const Y_ID&, Y_ErrorLog&, bool&) {
  // A text has no master data, so Fill is skipped and Link alone completes it. The id, the log and
  // the cancel flag are left as they are.
  return Link(Factory::CreateTextEntry(posTab));
}
Manager::Position Manager::CreateZwSum(Y_PosTab* posTab, const Y_ID&, Y_ErrorLog&, bool&) {
  return Link(Factory::CreateZwSumEntry(posTab));
}

Manager::Position Manager::CreateKonstruktionsVariante(Y_PosTab* posTab, const IPositionEntry* basis,
                                                       const X_Blob& skript, Y_ErrorLog& log) {
  if (!m_lvEntry || !posTab || !basis || skript.IsNull()) return nullptr;
  auto variante = Factory::CreateKonstruktionsVarEntry(posTab);
  // The script is applied only once the reference to the base has been accepted. If either step
  // fails, the variant is dropped before Link sees it.
  if (!variante->SetRefKonstruktion(basis->GetKid()) || !variante->UpdateChangeSkript(skript.ToKArchiveSC(), log))
    return nullptr;
  return Link(std::move(variante));
}

Manager::Position Manager::CreatePositionsKopie(Y_PosTab* posTab, const IPositionEntry* quelle, Y_ErrorLog& log) {
  if (!m_lvEntry || !posTab || !quelle) return nullptr;
  // Source and target must agree in their region settings. A differing position is refused with a
  // hint, not converted.
  if (Y_RegionSettings(quelle) != Y_RegionSettings(posTab)) {
    YFail(log, L"USER_HINT_POS_REGIONSETTINGS_MISMATCH");
    return nullptr;
  }
  Position kopie = Y_BelegManager::CreatePositionsKopie(posTab, quelle);
  if (!kopie) return nullptr;
  // A source of 5 pieces starts again at 1 here, ahead of Link, so that the data of the bill entry
  // is still copied last.
  kopie->SetStueck(1);  // the entry says how many
  return Link(std::move(kopie));
}

// ---- Accessories

std::unique_ptr<IZubehoerEntry> Manager::CreateZubehoer(IPositionEntry* position, const Y_ID& kid, Y_ErrorLog& log,
                                                        bool& abbruch) {
  // A null position leads to a null tab, for which AskArtikelModul returns null; CreateNachArt
  // then makes nothing, and the method ends with null.
  const Daten daten = ImportZubehoerData(position ? position->GetPosTab() : nullptr, kid, log, abbruch);
  auto zubehoer = CreateNachArt<IZubehoerEntry>(position, daten.get(), log, &Factory::CreateTechnikZubehoerEntry,
                                                &Factory::CreateFreeZubehoerEntry, &Factory::CreateZubehoerEntry);
  // A non-null zubehoer proves that daten is there too, since CreateNachArt refuses null data.
  // Unlike a position, the accessory takes nothing from the bill entry.
  return zubehoer && zubehoer->SetPosTabEntryData(*daten, log) && zubehoer->DoAfterInsert() ? std::move(zubehoer)
                                                                                            : nullptr;
}

Manager::SumZubehoer Manager::CreateZubehoerForSumZub(Y_PosTab* posTab, const Y_ID& kid, Y_ErrorLog& log,
                                                      bool& abbruch) {
  // Declared before the accessory, which is created with it as owner: on an early return locals
  // are destroyed in reverse order, so the accessory goes first.
  auto position = Factory::CreateSumZubehoerEntry(posTab);
  auto zubehoer = CreateZubehoer(position.get(), kid, log, abbruch);
  if (!zubehoer) return {};
  // This can be asked only now, when the accessory has its master data and the choices of the
  // user.
  if (!zubehoer->CanBeUsedForSummierteDarstellung()) {
    Y_Error moeglicheGruende;
    moeglicheGruende.AddTailErrKey(L"ERF_ZUB_FOR_SUMZUB_NOTFOUND_CAUSE_I");
    moeglicheGruende.AddTailErrKey(L"ERF_ZUB_FOR_SUMZUB_NOTFOUND_CAUSE_II");
    YFail(log, L"ERF_ERR_SUMZUB_DARST_IMPOSSIBLE", {}, moeglicheGruende);
    return {};
  }
  if (!position->PrepareUebernahmeFromLv() || !position->CopyFromLvTabEntry(m_lvEntry)) return {};
  return {std::move(position), std::move(zubehoer)};
}

// ---- Master data

Manager::Daten Manager::AskArtikelModul(const Y_PosTab* posTab, const Y_ID& kid, const Y_LStringW& service,
                                        Y_ErrorLog& log) const {
  if (!m_lvEntry || !posTab) return nullptr;
  Y_Error error;
  Daten daten = Y_ServiceCall(m_workSpace, &error)
                    .With(L"id", kid)
                    .WithLanguages(posTab->GetGpIsoSprachCode(), posTab->GetMandantenIsoSprachCode())
                    .Ask(Y_ServiceCall::Stocksvc, service);
  // Passed on whether or not data came, so that a message that accompanies usable data is kept as
  // well.
  log.AddError(error);
  return daten;
}

Manager::Daten Manager::ImportArtikelData(Y_PosTab* posTab, const Y_ID& kid, const Y_LStringW& service, Y_ErrorLog& log,
                                          bool& abbruch) const {
  // Cleared up front because the early returns below do not touch it, and their null must not look
  // like a cancel.
  abbruch = false;
  Daten daten = AskArtikelModul(posTab, kid, service, log);
  if (!daten) return nullptr;
  // posTab needs no test of its own: AskArtikelModul gives no data without one. The settings are
  // demanded even if the mode for accessories is off.
  const Y_BelegEinstellung* const einstellung = posTab->GetBelegEinstForArtikel();
  if (!einstellung) {
    YFail(log, L"ERF_HINT_BELGEINST_POS_MISSING");
    return nullptr;
  }
  // Has to come before RunBefehle, so that the commands get the article together with the
  // accessories added here.
  if (posTab->IsModeSet(Y_PosTab::MitBelegZubehoer))
    Y_ErfassungsManager(m_workSpace).AddZubehoere(*posTab, *einstellung, *daten, log);
  return RunBefehle(std::move(daten), posTab, log, abbruch);
}

// The same way as for an article, but without the document settings and the accessories that they
// bring.
Manager::Daten Manager::ImportZubehoerData(Y_PosTab* posTab, const Y_ID& kid, Y_ErrorLog& log, bool& abbruch) const {
  abbruch = false;
  Daten daten = AskArtikelModul(posTab, kid, L"$Y_ZubehoerEntry", log);
  return daten ? RunBefehle(std::move(daten), posTab, log, abbruch) : nullptr;
}
