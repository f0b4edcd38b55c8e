#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "platform/core/YExchangeItem.h"
#include "platform/trade/YStammdatenServer.h"
#include "platform/trade/YVisitor.h"

// Copies chosen parts of a business partner's master data, named by keys of Y_AtGpKomponente, into a process or a
// document. A part that fails does not keep the others from being copied.
class Y_GpDatenAktualisierer : public Y_AnyBelegVisitor, public Y_Visitor {
  Y_CLASS(Y_GpDatenAktualisierer)
  explicit Y_GpDatenAktualisierer(IWorkerThread* thread) : Y_Visitor(thread) {}
  bool FetchGpDaten(const Y_ID& gp);  // from the partner module; they serve all targets that say "fetched"
  bool DoWork(Y_VkVorgang* vorgang, const Y_ID& gp, const Y_String_Array& komponenten, bool fetched);
  bool DoWork(IBeleg* beleg, const Y_ID& gp, const Y_String_Array& komponenten, bool fetched);
  bool DoWork(Y_VkVorgang* vorgang, const Y_ID& gp, const Y_LStringW& komponente, bool fetched);
  bool DoWork(IBeleg* beleg, const Y_ID& gp, const Y_LStringW& komponente, bool fetched);
  bool VisitVkVorgang(Y_VkVorgang* vorgang) override;
  // A process keeps the region in which its documents were made, and a document its VAT. The user hears when the
  // fetched partner has others: he would be charged the wrong tax in the wrong currency.
  void ReportAndereRegion(const Y_LStringW& nummer, const Y_MwstSettings& mwst, const IRegionalschema* region) const;

 private:
  bool Begin(const Y_ID& gp, const Y_String_Array& komponenten, bool fetched);
  bool VisitBeleg(IBeleg& beleg) override;
  template <class Target>
  bool ApplyAll(Target& target);
  template <class Target>
  bool ApplyShared(Target& target, const Y_AtGpKomponente& komponente);
  bool Apply(Y_VkVorgang& vorgang, const Y_AtGpKomponente& komponente);
  bool Apply(IBeleg& beleg, const Y_AtGpKomponente& komponente);
  bool ApplyZahlungsBedingung(IBeleg& beleg);

  template <class T>
  bool ReadItem(const Y_LStringW& key, T& value);
  X_Id ReadId(const Y_LStringW& name) const;
  template <class T>
  bool FindStammsatz(const Y_StammdatenServer<T>& server, const Y_LStringW& name, const Y_LStringW& errKey,
                     const T*& satz);
  bool ReadKondition(Y_Rabattschema& rabatt, Y_KalkSchema& kalkulation);

  Y_String_Array m_komponenten;
  std::unique_ptr<Y_ExchangeItemClass> m_daten;
};
