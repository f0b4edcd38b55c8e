#pragma once
#include "lumo/managers/YBelegEinstellung.h"
#include "platform/store/IExportable.h"

// The settings of a document for each entry module. New ones hold only that for articles.
class Y_BelegEinstellungen : public IExportable {
  Y_CLASS(Y_BelegEinstellungen)
  explicit Y_BelegEinstellungen(IBeleg* owner);
  std::unique_ptr<Y_BelegEinstellungen> CreateCopy(IBeleg* owner) const;  // null: the same owner
  // A copy still names the records that the technique module keeps for the add-ons of its source: deleting one would
  // delete the data of both. This gives it records of its own, or none and the reason.
  bool DuplicateTechnikSaetze();
  static Y_TechnikModulKey GetTechnikKeyForArtikel() { return Y_TechnikModulKey(L"LUMO", L"ARTIKEL"); }
  IBeleg* GetOwner() const { return m_owner; }
  void SetOwner(IBeleg* owner) { m_owner = owner; }
  Y_FLAG(Is, GpVorlage)  // the template of a business partner

  // By name and section of a module key or a form key, ignoring case; null: none
  Y_BelegEinstellung* GetEinstellung(const Y_TechnikModulKey& key) const;
  Y_BelegEinstellung* GetEinstellung(const Y_TechnikFormKey& key) const;
  int GetAnzEinstellungen() const { return m_liste.Anzahl(); }
  Y_BelegEinstellungsListe& GetIterator() { return m_liste; }
  const Y_BelegEinstellungsListe& GetConstIterator() const { return m_liste; }
  bool GetContainedTechnikFormKeys(Y_TechnikFormKeyList& keys) const;  // of the settings with base data
  bool HasError() const;                                               // any add-on has one
  void Reset();

  // From the list of modules that the data entry answers
  bool InitInputsvcEinstellungen(const Y_ExchangeItem* answer);          // adds all
  bool AktualisiereInputsvcEinstellungen(const Y_ExchangeItem* answer);  // adds new ones, renews the others

  bool Visit(IBelegEinstellungsVisitor& visitor) { return visitor.VisitBelegEinstellungen(*this); }
  bool CreateFieldContainerDef(Y_FieldContainerDef* def) const { return def; }
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS

 private:
  void Fields(Y_Fields& f);    // of the archive
  void Exchange(Y_Fields& f);  // of the exchange item
  bool AddModul(const Y_ExchangeItem* modul);
  IBeleg* m_owner;
  Y_BelegEinstellungsListe m_liste;
};
