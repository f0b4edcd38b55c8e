/*
 * Checks imported entries according to their kind. A construction is sent to the technique module
 * together with its add-ons and updated from the answer; other technical entries take the
 * inherited technical check, and the remaining articles, accessories and parts lists the check of
 * article data.
 */
#include "lumo/import/YPosTabFremdDatenPruefer.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/services/YServiceCall.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YStepLog.h"

using Self = Y_PosTabFremdDatenPruefer;

bool Self::RegisterAssemblySteps(const Y_ID& kid, const Class* importDaten, Y_ErrorLog& log) {
  // Without technik_update the base class is not called, so no steps are registered.
  return Y_YappfwModulHelper::CheckXKeyPresence({L"technik_update"}, importDaten, log) &&
         Y_PosTabPrueferBasis::RegisterAssemblySteps(kid, importDaten, log);
}

bool Self::Check(IPosTabEntry& entry, Kinds kind) {
  // Compared for equality, not as a mask, because the cast relies on exactly this kind.
  if (kind == KonstruktionsEntry) return PruefeTechnikDaten(static_cast<Y_KonstruktionsEntry&>(entry));
  if (kind & (TechnikArtikelEntry | TechnikZubehoerEntry | TechnikStueckListEntry)) return PruefeTechnikDaten(entry);
  // Kinds outside these groups have nothing to check here and pass as true.
  return !(kind & (AnyArtikel | AnyZubehoer | AnyStueckListe)) || PruefeArtikelDaten(entry);
}

// Without a usable evaluation the module is not asked; the entry says so at its price.
bool Self::PruefeTechnikDaten(Y_KonstruktionsEntry& konstruktion) {
  if (!IsAuswertbar(konstruktion)) return true;
  Y_ServiceCall frage = MakeCall();
  frage.With(L"assemblemode", m_assembleMode)
      .With(L"id", konstruktion.GetInputsvcEntryId())
      .With(L"nr", konstruktion.GetArtikelNr());
  AddKonstruktion(konstruktion, frage.GetRequest());
  // The add-ons travel in the same request, so the module gets the construction as a whole.
  auto& anbauten = frage.GetRequest().AddNew<Y_ExchangeItemSequence>(L"anbauten");
  for (const Y_AnbauEntry* anbau : konstruktion.GetAnbauten()) AddAnbau(*anbau, anbauten.AddNew<Class>(L"anbaute"));

  const auto antwort = frage.Ask(Y_ServiceCall::Inputsvc, L"$assemble_technik_pos");
  Y_ErrorLog log;
  // Without an answer the update is skipped and the step ends as failed; either way YEndStep gets
  // the log and m_error.
  return YEndStep(antwort && konstruktion.UpdateKonstruktionsDaten(antwort.get(), log), log, m_error);
}
