/*
 * Checks imported entries by kind and has the technique module judge the technical ones. Both
 * DoWork methods keep the settings and start the base class, whose run comes back here through
 * Check. For constructions and technical articles a request is built, sent to the input service,
 * and its answer goes into the entry, mostly through TakeBefund.
 */
#include "lumo/transfer/YPosTabTransferDatenPruefer.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/managers/YArtikelEntryManager.h"
#include "lumo/managers/YKonstruktionsEntryManager.h"
#include "lumo/services/YServiceCall.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "platform/appfw/YSubItem.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/core/YStepLog.h"

using Self = Y_PosTabTransferDatenPruefer;

bool Self::DoWork(Y_PosTab* source, Y_PosTab* target, const Y_TransferBelegImportSettings& settings) {
  // The settings come first because the checks already run within the base call.
  m_settings = settings;
  return Y_PosTabPrueferBasis::DoWork(source, target);
}

bool Self::DoWork(Y_PosTab* table, const Y_Kid_Set& ids, const Y_TransferBelegImportSettings& settings) {
  m_settings = settings;
  return Y_PosTabPrueferBasis::DoWork(table, ids);
}

void Self::ExtendAnfrage(const IPosTabEntry& entry, Y_ServiceCall& anfrage) const {
  // The entry must have a technical part, since the pointer is used untested.
  const Y_TechnikTeil& teil = *Y_TechnikTeil::Von(&entry);
  if (MitPreisAufbau())
    anfrage.With(L"preistabelle", teil.GetKeyPreisTab()).WithItem(L"technikauswertart", teil.GetAuswertBasis());
  if (entry.IsAnbauEntry() && entry.IsServiceBased()) anfrage.With(L"service_obj", true);
}

bool Self::Check(IPosTabEntry& entry, Kinds kind) {
  bool ok = true;
  // The order of the branches matters: the wide masks of the last one take in the technical kinds
  // too. The casts choose the overload, while technical accessories and parts lists go to the
  // version of the base class.
  if (kind == KonstruktionsEntry) ok = PruefeTechnikDaten(static_cast<Y_KonstruktionsEntry&>(entry));
  else if (kind == TechnikArtikelEntry) ok = PruefeTechnikDaten(static_cast<Y_TechnikArtikelEntry&>(entry));
  else if (kind & (TechnikZubehoerEntry | TechnikStueckListEntry)) ok = PruefeTechnikDaten(entry);
  else if (kind & (AnyArtikel | AnyZubehoer | AnyStueckListe)) ok = PruefeArtikelDaten(entry);
  // Who orders a colour for nothing gets it at the price of this company.
  if (kind == ZuschlagFaktorEntry && !MitPreisAufbau() && entry.IsVkUnterdrueckt())
    static_cast<IPosExtensionEntry&>(entry).SetPreisDarstellung(Y_AtZubehoerPreisDarst::EinzelPreis().Get());
  // The service record is imported even if the check failed, hence the call before "ok".
  return ImportServiceSatz(entry, kind) && ok;
}

// Without a usable evaluation the module is not asked; the entry says so at its price.
bool Self::PruefeTechnikDaten(Y_KonstruktionsEntry& konstruktion) {
  if (!IsAuswertbar(konstruktion)) return true;
  const bool mitSchritten = GetAssemblySteps(konstruktion);
  Y_ServiceCall frage = MakeCall();
  AddKonstruktion(konstruktion, frage.With(L"id", konstruktion.GetInputsvcEntryId()).GetRequest());
  if (!mitSchritten)  // with them these have come already
    frage.With(L"grunddaten", X_Blob(konstruktion.GetGrunddaten()))
        .With(L"grunddaten_kurzbez", konstruktion.GetGrunddatenKurzBez())
        .With(L"technikdaten", X_Blob(konstruktion.GetTechnikdaten()));
  auto& anbauten = frage.GetRequest().AddNew<Y_ExchangeItemSequence>(L"anbauten");
  // Each attachment is listed, but only a service based one brings its module key, measures and
  // status along.
  for (const Y_AnbauEntry* anbau : konstruktion.GetAnbauten()) {
    Class& item = anbauten.AddNew<Class>(L"anbaute");
    item.AddItem(L"service_obj", anbau->IsServiceBased());
    AddAnbau(*anbau, item);
    if (!anbau->IsServiceBased()) continue;
    YAddObject(item, L"technikmodulkey", anbau->GetTechnicKey());
    MassVorgabenToExchangeItem(anbau->GetAnbauMassVorgaben(), &item, m_error);
    TechnikPosStatusToExchangeItem(anbau->GetTechnikPosStatus(), &item, m_error);
  }
  // The answer is used in one of two ways. If there are assembly steps and it holds technical
  // data, these update the construction and TakeBefund is passed over. In all other cases, also
  // without an answer, TakeBefund decides.
  const auto antwort = frage.Ask(Y_ServiceCall::Inputsvc, L"$check_technik_pos");
  // Another program tells only how to build it, so it has no technical data but those that the module answers.
  if (Y_ErrorLog log; mitSchritten && antwort && antwort->GetItem(L"technikdaten"))
    return YEndStep(konstruktion.UpdateKonstruktionsDaten(antwort.get(), log), log, m_error);
  return TakeBefund<Y_KonstruktionsEntryManager>(konstruktion, antwort.get());
}

bool Self::PruefeTechnikDaten(Y_TechnikArtikelEntry& artikel) {
  if (!IsAuswertbar(artikel)) return true;
  Y_ServiceCall frage = MakeCall();
  AddTechnikArtikel(artikel, frage.With(L"service_obj", artikel.IsServiceBased()).GetRequest());
  if (artikel.IsServiceBased())
    frage.WithItem(L"technikmodulkey", artikel.GetTechnicKey())
        .WithItem(L"technikposstatus", artikel.GetTechnikPosStatus());
  // The answer lives only until the end of this statement, so TakeBefund must not keep the
  // pointer.
  return TakeBefund<Y_ArtikelEntryManager>(artikel, frage.Ask(Y_ServiceCall::Inputsvc, L"$check_technik_art").get());
}

template <class Manager, class Entry>
bool Self::TakeBefund(Entry& entry, const Class* antwort) {
  // No answer means a failed check, while an answer without a picture is fine. The picture is read
  // into a holder first, so one that cannot be read fails the check and leaves the entry's own
  // untouched. Only the embedded archive is replaced.
  if (!antwort) return false;
  if (Y_ErrorLog log; !Manager(&entry).SetTechnikErrorFromExchangeItem(antwort, log))
    return YFail(m_error, YAsError(log));
  const Y_ExchangeItem* const item = antwort->GetItem(L"picture");
  if (!item) return true;
  Y_PictureHolder bild;
  if (!YReadItem(item, m_error, [&] { return bild.FromExchangeItem(item); })) return false;
  entry.GetPictureForChange().ChangeEmbeddedPictureArchive(bild.GetEmbeddedPictureArchive());
  return true;
}
