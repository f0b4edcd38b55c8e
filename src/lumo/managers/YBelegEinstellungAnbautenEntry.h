#pragma once
#include "lumo/fwd.h"
#include "lumo/postab/YPosTabEntryError.h"
#include "platform/appfw/YTechnikData.h"
#include "platform/appfw/YTechnikKey.h"
#include "platform/calc/YAtAnbauType.h"
#include "platform/calc/YAtArtikelPreisBasis.h"
#include "platform/core/YPtrArray.h"

// An add-on, a roller shutter say, that new positions of an entry module get in this document.
class Y_BelegEinstellungAnbautenEntry : public IObject {
  Y_CLASS(Y_BelegEinstellungAnbautenEntry)
  Y_BelegEinstellungAnbautenEntry() = default;
  Y_BelegEinstellungAnbautenEntry(const Y_ID& kid, bool imported) : m_Imported(imported), m_kid(kid) {}
  const Y_ID& GetKid() const { return m_kid; }
  Y_FLAG(Is, Imported)  // from another company, and not yet found in the own data-entry module

  // The record of the data-entry module that it stands for
  Y_FIELD(Y_ID, InputsvcEntryId)
  Y_FIELD(Y_LStringW, InputsvcEntryNr)
  Y_FIELD(Y_LStringW, InputsvcEntryBezeichnung)
  Y_FIELD(Y_AtAnbauType, AnbauTyp)
  Y_FIELD(X_Id, Datengeber)

  // Technique; only the data of a service-based add-on belong to the technique module and can be edited there
  Y_FIELD(Y_TechnikModulKey, TechnikKey)
  Y_FIELD(Y_TechnikPosStatus, TechnikPosStatus)
  Y_FIELD(Y_AnbauMassVorgaben, AnbauMassVorgaben)
  Y_FIELD(Y_LStringW, GrunddatenKurzBez)
  const Y_ArchiveRef& GetGrunddaten() const { return m_grunddaten.ToKArchiveSC(); }
  void SetGrunddaten(const X_Blob& daten) { m_grunddaten = daten; }
  const Y_ArchiveRef& GetTechnikdaten() const { return m_technikdaten.ToKArchiveSC(); }
  void SetTechnikdaten(const X_Blob& daten) { m_technikdaten = daten; }
  bool IsServiceBased() const { return m_TechnikPosStatus.IsServiceBased(); }
  bool HasOwnTecData() const { return IsServiceBased(); }
  bool CanEditTechnikData() const { return IsServiceBased(); }

  // Price
  Y_FIELD(Y_TechnikAuswertArt, AuswertBasis)
  const Y_AtArtikelPreisBasis& GetPreisBasis() const { return m_preisBasis; }
  void SetPreisBasis(const Y_LStringW& key) { m_preisBasis.Set(key); }
  Y_FIELD(X_Id, PreisTabelle)
  const X_String& GetPreisTabellenFormel() const { return m_preisTabFormel; }
  void SetPreisTabFormel(const X_String& formel) { m_preisTabFormel = formel; }
  const X_String& GetPreisTabellenBez() const { return m_preisTabBez; }
  void SetPreisTabBez(const X_String& text) { m_preisTabBez = text; }

  // Why it could not be resolved
  bool HasError() const { return m_error.HasError(); }
  const Y_PosTabEntryError& GetError() const { return m_error; }
  void SetError(const Y_Error& error);
  void SetError(const Y_ErrorLog& log);
  void ResetError() { m_error.RemoveAll(); }

  // From answers of the data-entry module; after a failure, what was read so far stays
  bool SetBelegEinstData(const Y_ExchangeItem* item, Y_Error& error);
  bool UpdateBelegEinstData(const Y_ExchangeItem* item, Y_Error& error);
  bool UpdateZuordnungsDaten(const Y_ExchangeItemClass* item, const Y_MultiState& zuordnungen, Y_Error& error);
  bool UpdateServiceStateDaten(const Y_ExchangeItemClass* item, Y_Error& error);

  bool Visit(IBelegEinstellungsVisitor& visitor);
  Y_ARCHIVE_OPS
  // The exchange item is without the technique data.
  Y_EXCHANGE_OPS

 private:
  void Fields(Y_Fields& f);
  void AuswertBasisFields(Y_Fields& f, int version);
  void Exchange(Y_Fields& f);
  void ReadAlteAuswertBasis(Y_Fields& f);
  void ReadIdentity(Y_Fields& f);
  void ReadPreisTabelle(Y_Fields& f);
  bool ReadServiceDaten(Y_Fields& f);

  Y_ID m_kid;
  Y_AtArtikelPreisBasis m_preisBasis;
  X_String m_preisTabFormel, m_preisTabBez;
  X_Blob m_grunddaten, m_technikdaten;
  Y_PosTabEntryError m_error;
};

class Y_BelegEinstellungAnbautenListe : public Y_PtrArray<Y_BelegEinstellungAnbautenEntry, Y_ListSingleTyp> {
 public:
  Y_BelegEinstellungAnbautenEntry* pFindKey(const Y_ID& kid) const;
  Y_BelegEinstellungAnbautenEntry* pFindKey(const Y_ID& kid, Y_ListPos& pos) const;
  int GetAnzServiceBased() const;
  int GetAnzNotServiceBased() const { return Anzahl() - GetAnzServiceBased(); }
  Y_EXCHANGE_OPS
};
