#pragma once
#include "lumo/erp/YErpBelegDatenErsteller.h"
#include "platform/trade/YKalkulationSettings.h"

// The calculation workbook of a document: its head, partners and calculation scheme, and for each entry the way from
// its costs to its price, its materials, working times, calculation modes and features.
class Y_ErpKalkulationsDatenErsteller : public Y_ErpBelegDatenErsteller {
  Y_CLASS(Y_ErpKalkulationsDatenErsteller)
  using Y_ErpBelegDatenErsteller::Y_ErpBelegDatenErsteller;
  bool DoWork(IBeleg* beleg);

  static Y_LStringW GetAusfuehrungKey(const Y_Material* material);    // of a profile
  static Y_Prozent GetVerschnittProzent(const Y_Material* material);  // of a profile or an accessory

 private:
  struct Tabellen;  // YErpKalkulationsTabellen.h

  // Once for the document
  bool WriteTitle() { return WriteTitel(L"ERP_TITLE_KALKDATA_V1_V2"); }
  bool WriteFormatInfo() { return WriteFormatInfoToExchangeItem(m_beleg, GetZiel()); }
  bool DefineDataContainers();
  bool WriteLabelTable();
  bool WriteGeschaeftsPartner(const IBeleg& beleg);
  bool WriteGpsTable(const Partner& partner);
  bool WriteAllgemeinTable(const IBeleg& beleg);
  bool WriteKalkSchemaTable(const Y_KalkSchema& schema);

  // For each entry; stueck: how many of it the document holds
  bool WriteEntry(IPosTabEntry& entry, Kinds kind) override;
  template <class Quelle>
  bool WriteEntryZeile(const Y_ErpTabelle<Quelle>& tabelle, const IPosTabEntry& entry,
                       const std::type_identity_t<Quelle>& quelle);
  bool WriteRowKeys(Y_ExchangeItem* zeile, const IPosTabEntry* entry) const;
  bool WritePositionenTable(IPosTabEntry& entry, int stueck);
  bool WriteZeitenTable(IPosTabEntry& entry, int stueck);
  bool WriteBModiTable(const IPosTabEntry& entry, int stueck);
  bool WriteMerkmaleTable(const Y_KonstruktionsEntry& konstruktion);

  // An entry without materials is itself one
  bool WriteMaterialien(IPosTabEntry& entry, Kinds kind, int stueck);
  bool WriteArtikelMaterial(IPosTabEntry& entry, int stueck);
  bool WriteKonstruktionsMaterialien(IPositionEntry& konstruktion, int stueck);
  bool WriteMaterialListe(const IPosTabEntry& entry, const Y_MaterialListe& liste, int stueck);
  bool WriteMaterial(const IPosTabEntry& entry, const Y_Material& material, int stueck);

  Y_ObjektKalkulationSettings m_objektPreise;
};
