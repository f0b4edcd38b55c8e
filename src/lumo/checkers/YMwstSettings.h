#pragma once
#include "lumo/fwd.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/store/IExportable.h"
#include "platform/trade/YAtMWSTBerechnungsArt.h"
#include "platform/trade/YMWSTSystem.h"

// The VAT of a document or a process: its keys and rates, how it is computed, and whether a position may carry two.
class Y_MwstSettings : public IExportable {
  Y_CLASS(Y_MwstSettings)
  void SetEmpty();
  const Y_MWSTSystem& GetMwstSystem() const { return m_system; }
  Y_MWSTSystem& GetMwstSystem() { return m_system; }
  void SetMwstSystem(const Y_MWSTSystem& system) { m_system = system; }

  Y_FIELD(Y_AtMWSTBerechnungsArt, MwstBerechnungsArt)
  bool IsMwstBerechnungAktiv() const;                                         // the customer pays VAT to the company
  bool GetBerechnetenMwstProzent(Y_Prozent& prozent, const Y_ID& key) const;  // 0 % while he does not
  const Y_ID& GetGebuchtenMwstKey(const Y_ID& key) const;  // under which a line with that key is booked
  // For what another document has billed at that rate: if the company has replaced the key since, the one with the
  // nearest rate
  const Y_ID& GetEigenenMwstKey(const Y_ID& key, const Y_Prozent& satz) const;
  bool IsOhneMwstBerechnung() const { return GetMwstBerechnungsArt().IsBerechnungOhneMwst(); }
  bool Is$13MwstBerechnungAktiv() const { return GetMwstBerechnungsArt().IsBerechnungNachParagraph13(); }
  bool CanEnableDoppelBerechnung() const { return m_doppelSupport; }
  void SetDoppelSupport(bool support) { m_doppelSupport = support; }
  bool IsDoppelBerechnungAktiv() const { return m_system.IsDoppelBerechnungAktiv(); }
  void SetDoppelBerechnung(bool aktiv) { m_system.SetDoppelBerechnung(aktiv); }

  // Of the VAT system. The questions answer false for an unknown key.
  const IMWSTKey* GetDefaultMWSTKey() const { return m_system.GetDefaultMWSTKey(); }
  const Y_ID& GetDefaultMWSTKeyID() const { return m_system.GetDefaultMWSTKeyID(); }
  void SetDefaultMWSTKeyID(const Y_ID& kid) { m_system.SetDefaultMWSTKeyID(kid); }
  const IMWSTKey* GetDefaultMWSTKey2() const { return m_system.GetDefaultMWSTKey2(); }
  const Y_ID& GetDefaultMWSTKey2ID() const { return m_system.GetDefaultMWSTKey2ID(); }
  void SetDefaultMWSTKey2ID(const Y_ID& kid) { m_system.SetDefaultMWSTKey2ID(kid); }
  const IMWSTKey* GetParagraph13MWSTKey() const;
  const Y_ID& GetParagraph13MWSTKeyID() const;  // the default one, where the company has none of its own for that
  void SetParagraph13MWSTKeyID(const Y_ID& kid) { m_system.SetParagraph13MWSTKeyID(kid); }
  const IRegionalschema* GetRegionalSchema() const { return m_system.GetRegionalSchema(); }
  bool GetRegionalSchemaID(Y_ID& kid) const { return m_system.GetRegionalSchemaID(kid); }
  void SetRegionalSchemaID(const Y_ID& kid) { m_system.SetRegionalSchemaID(kid); }
  bool GetMwstProzent(Y_Prozent& prozent, const Y_ID& key) const { return m_system.GetMwstProzent(prozent, key); }
  bool GetMwstKurzBez(Y_LStringW& text, const Y_ID& key) const { return m_system.GetMwstKurzBez(text, key); }
  bool GetMwstLangBez(Y_LStringW& text, const Y_ID& key) const { return m_system.GetMwstLangBez(text, key); }
  bool GetMwstDruckText(Y_LStringW& text, const Y_LStringW& isoSprache, const Y_ID& key) const {
    return m_system.GetMwstDruckText(text, isoSprache, key);
  }
  bool GetMwstDruckText(Y_SingleLanguageRTFText& text, const Y_ID& key) const {
    return m_system.GetMwstDruckText(text, key);
  }
  bool SupportsMwstKey(const Y_ID& key) const { return m_system.SupportsMwstKey(key); }
  // The key of this name: of several the given one, which is all that a rate from a tender has. One that the company
  // has renamed still has its old name in this table. False: there is none, and key stays.
  bool FindMwstKey(const Y_LStringW& kurzBez, Y_ID& key) const;
  bool DoesReferenceMWSTKey(const Y_ID& key) const { return m_system.DoesReferenceMWSTKey(key); }
  Y_MWSTTabelle& GetMwstIterator() { return m_system.GetIterator(); }
  const Y_MWSTTabelle& GetConstMwstIterator() const { return m_system.GetConstIterator(); }

  bool CheckForMwstProzent(const Y_Prozent& prozent, Y_ID& key, bool create);  // the key of a rate; makes it on demand
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const override;
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS

 private:
  void Fields(Y_Fields& f);

  bool m_doppelSupport = false;
  Y_MWSTSystem m_system;
};

// Which VAT key is printed, and by which settings when not those that are asked.
class Y_MwstSettingsFieldContainerInfo : public Y_FieldContainerInfo {
  Y_CLASS(Y_MwstSettingsFieldContainerInfo)
  using Y_FieldContainerInfo::Y_FieldContainerInfo;
  Y_FIELD(Y_ID, MwstKey)
  const Y_MwstSettings* GetMwstSettingsRef() const { return m_settings; }  // not owned, may be null
  void SetMwstSettingsRef(const Y_MwstSettings* settings) { m_settings = settings; }

 private:
  const Y_MwstSettings* m_settings = nullptr;
};
