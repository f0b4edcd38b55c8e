#pragma once
#include "lumo/evaluation/YExportErstellerBasis.h"

// The base of the creators of provisioning data: what production, capacity planning and purchasing are told about a
// document. Its texts are plain, with "|" between their lines.
class Y_BereitstellungsDatenErstellerBasis : public Y_ExportErstellerBasis {
 public:
  Y_CLASSNAME(Y_BereitstellungsDatenErstellerBasis)
  enum AtMode : int {
    Mode_Standard = 0,
    // The kind of document, which its creator adds for that of the positions
    Mode_BetriebsAuftrag = 0x01,  // also a delivery note
    Mode_Auftrag = 0x02,
    Mode_HauptAuftrag = 0x04,
    Mode_Angebot = 0x08,
    Mode_Bestellung = 0x10,  // an entry ends with its measures
    // What the caller wants
    Mode_Bilder = 0x20,
    Mode_Kompakt = 0x40,          // for reserving capacity: no archives, notes and calculation; the reservable pieces,
                                  // and the pictures of constructions
    Mode_NeuReservierbar = 0x80,  // the pieces that are not reserved yet
    Mode_AlleEintraege = 0x100,   // also alternatives and what cannot be procured; chosen positions in a plain list
    Mode_NurKopf = 0x200
  };
  friend constexpr AtMode operator|(AtMode a, AtMode b) { return AtMode(int(a) | int(b)); }

  void SetBeschaffungsFormular(const X_Id& textSchema) { m_beschaffungsFormular = textSchema; }

 protected:
  Y_BereitstellungsDatenErstellerBasis(IWorkSpace* workSpace, AtMode mode, Item* ziel, IWorkerThread* thread)
      : Y_ExportErstellerBasis(thread, ziel, mode), m_workSpace(workSpace) {}

  bool HasMode(AtMode eines) const { return m_mode & eines; }
  static bool AktualisiereStdData();  // reads the master data anew that the tree names
  static Y_Size GetPictureSize();

  bool HinweisToExchangeItem(const Y_SingleLanguageRTFText& text, Item& item);
  bool LangTextToExchangeItem(const IPosTabEntry& entry, Y_LumoAnsicht ansicht, Item& item);
  bool PictureToExchangeItem(const Y_PictureHolder& picture, Item& item);
  bool TechnikKeyToExchangeItem(const Y_TechnikModulKey& key, Item& item);  // as the older modules know it
  // Nothing unless it is set
  static void TerminToExchangeItem(const Y_Termin& termin, const Y_LStringW& key, Item& item);

  IWorkSpace* const m_workSpace;
  X_Id m_beschaffungsFormular;

 private:
  std::optional<X_Blob> CreateVorschau(const Y_PictureHolder& picture);
};
