#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"

// The host's process list keeps a summary, a "stub", of each process and each document. After a change the host lets
// the creator of that event visit the process, and sends GetExchangeData to the service GetServiceName.
// Where that fails it sends them again later: the number of a new partner, say, is written only once.
// One update names all documents that have changed: after it the process says that its summary is up to date.
// This one writes the process and all its documents.
class Y_StubErsteller : public Y_AnyBelegVisitor {
  Y_CLASS(Y_StubErsteller)
  Y_StubErsteller();
  // Writes nothing while the process says that its summary is up to date; it says so again only after a success.
  bool VisitVkVorgang(Y_VkVorgang* vorgang) final;
  Y_ExchangeItemClass* GetExchangeData() { return &m_root; }
  const Y_ExchangeItemClass* GetExchangeData() const { return &m_root; }
  Y_Error& GetError() { return m_error; }

  virtual Y_LStringW GetServiceName() const { return L"$updatebelegstub"; }
  virtual bool IsBelegUpdate() const { return false; }
  virtual bool IsBelegLoeschen() const { return false; }
  virtual bool IsBelegNeuanlage() const { return false; }
  virtual bool IsDataAffected() const { return true; }
  virtual bool IsStubDataAffected() const { return m_stubDataNeeded; }

 protected:
  using Item = Y_ExchangeItemClass;
  virtual bool IsAlwaysWritten() const { return false; }  // whatever the process says
  bool IsStubDataCreationNeeded(const Y_VkVorgang& vorgang);
  virtual bool Write(Y_VkVorgang& vorgang);
  virtual bool VisitBelege(Y_VkVorgang& vorgang);
  bool VisitBelegById(Y_VkVorgang& vorgang, const Y_ID& kid);
  bool WriteBelege(Y_VkVorgang& vorgang);
  Item& AddVorgangItem(const Y_VkVorgang& vorgang) { return m_root.AddNew<Item>(GetItemName(vorgang)); }
  static bool VisitVorgangBasis(const Y_VkVorgang& vorgang, Item& item);

  Item m_root{L"casesvc_stubdata"};
  Y_ExchangeItemSequence* m_belege = nullptr;  // in the root

 private:
  static Y_LStringW GetItemName(const Y_VkVorgang& vorgang);
  bool VisitBeleg(IBeleg& beleg) override;
  bool VisitBelegBasis(const IBeleg& beleg, Item& item) const;
  bool WriteUrBelege(IBeleg& beleg, Item& item);
  bool WriteSummen(IBeleg& beleg, Item& item);
  bool GetAktiveSumme(IBeleg& beleg, X_Currency& summe);

  Y_Error m_error;
  bool m_stubDataNeeded = false;
  std::vector<IBeleg*> m_written;
};

class Y_StubErstellerBelegNeu : public Y_StubErsteller {
  Y_CLASS(Y_StubErstellerBelegNeu)
  explicit Y_StubErstellerBelegNeu(const Y_ID& beleg) : m_beleg(beleg) {}
  Y_LStringW GetServiceName() const override { return L"$savenewbelegstub"; }
  bool IsBelegNeuanlage() const override { return true; }

 private:
  bool VisitBelege(Y_VkVorgang& vorgang) override { return VisitBelegById(vorgang, m_beleg); }
  const Y_ID m_beleg;
};

class Y_StubErstellerBelegUpdate : public Y_StubErsteller {
  Y_CLASS(Y_StubErstellerBelegUpdate)
  explicit Y_StubErstellerBelegUpdate(const Y_ID& beleg) { m_kids.AddTail(beleg); }
  explicit Y_StubErstellerBelegUpdate(const Y_Kid_Array& belege) : m_kids(belege) {}
  bool IsBelegUpdate() const override { return true; }

 protected:
  bool VisitBelege(Y_VkVorgang& vorgang) override;
  Y_Kid_Array m_kids;
};

class Y_StubErstellerBelegUpdateFF : public Y_StubErstellerBelegUpdate {  // only the free fields
  Y_CLASS(Y_StubErstellerBelegUpdateFF)
  explicit Y_StubErstellerBelegUpdateFF(const Y_ID& beleg) : Y_StubErstellerBelegUpdate(beleg) {}
  Y_LStringW GetServiceName() const override { return L"$updatebelegstubff"; }
  bool IsDataAffected() const override { return false; }
  bool IsStubDataAffected() const override { return true; }

 private:
  bool IsAlwaysWritten() const override { return true; }
  bool Write(Y_VkVorgang& vorgang) override { return WriteBelege(vorgang); }
  bool VisitBelege(Y_VkVorgang& vorgang) override;
};

class Y_StubErstellerBelegLoeschen : public Y_StubErsteller {
  Y_CLASS(Y_StubErstellerBelegLoeschen)
  explicit Y_StubErstellerBelegLoeschen(const X_Id& beleg) : m_beleg(beleg) {}
  Y_LStringW GetServiceName() const override { return L"$deletebelegstub"; }
  bool IsBelegLoeschen() const override { return true; }

 private:
  bool VisitBelege(Y_VkVorgang& vorgang) override;
  const X_Id m_beleg;
};

class Y_StubErstellerOnlyVorgang : public Y_StubErsteller {
  Y_CLASS(Y_StubErstellerOnlyVorgang)
  Y_LStringW GetServiceName() const override { return L"$updatevorgangstub"; }

 private:
  bool Write(Y_VkVorgang& vorgang) override { return VisitVorgangBasis(vorgang, AddVorgangItem(vorgang)); }
};

class Y_StubErstellerUpdateVorgangFF : public Y_StubErstellerOnlyVorgang {  // only the free fields
  Y_CLASS(Y_StubErstellerUpdateVorgangFF)
  Y_LStringW GetServiceName() const override { return L"$updatevorgangstubff"; }
  bool IsDataAffected() const override { return false; }
  bool IsStubDataAffected() const override { return true; }

 private:
  bool IsAlwaysWritten() const override { return true; }
  bool Write(Y_VkVorgang& vorgang) override;
};

class Y_StubErstellerVorgangNeu : public Y_StubErsteller {
  Y_CLASS(Y_StubErstellerVorgangNeu)
  Y_LStringW GetServiceName() const override { return L"$savenewvorgangstub"; }

 private:
  bool Write(Y_VkVorgang& vorgang) override;
};

class Y_StubErstellerVorgangLoeschen : public Y_StubErstellerOnlyVorgang {
  Y_CLASS(Y_StubErstellerVorgangLoeschen)
  Y_LStringW GetServiceName() const override { return L"$deletevorgangstub"; }

 private:
  bool IsAlwaysWritten() const override { return true; }
};

// After documents were cleared out of a process: those that remain, and the ids of the others.
class Y_StubErstellerVorgangBereinigen : public Y_StubErsteller {
  Y_CLASS(Y_StubErstellerVorgangBereinigen)
  Y_StubErstellerVorgangBereinigen(bool purge, const Y_Kid_Array& belege) : m_purge(purge), m_kids(belege) {}
  Y_LStringW GetServiceName() const override { return L"$cleanupvorgangstub"; }

 private:
  bool Write(Y_VkVorgang& vorgang) override;
  const bool m_purge;
  const Y_Kid_Array m_kids;
};
