#pragma once
#include "lumo/postab/YPosTabEntryDaten.h"
#include "platform/core/YRecord.h"

// The archive record of the level of an entry while it is stored or loaded, with the pieces that the records of all
// levels are made of. Each field names the versions that have it.
class Y_EntryRecord {
 public:
  // A version outside the two is reported and stops the archive; nothing more is read then.
  Y_EntryRecord(Y_Fields& f, Y_Archive& archive, IPosTabEntry& entry, int lowest, int current);

  int GetVersion() const { return m_version; }
  bool Has(int since, int until = 255) const { return since <= m_version && m_version <= until && !m_f.HasFailed(); }

  template <class T>
  void operator()(T& field, int since = 1) {
    if (Has(since)) m_f({}, field);
  }
  template <class T>
  T Old(int since, int until) {  // what only old versions have; empty in the others
    T field{};
    if (Has(since, until)) m_f({}, field);
    return field;
  }

  void Kopf(Y_MultiState& dirty);          // from the errors to the long text
  void ZubehoerKopf(Y_MultiState& dirty);  // with the quantity, in the record that accessories and their parts shared
  void Preise(int stueckPreisSince);       // before that version computed
  void UnterPreise();                      // of an entry without children: its piece price is its unit price
  void Darstellung(int preisDarstellungUntil = 0);
  void Picture(int since);  // before that version its name
  void Flags(int dienstleistungSince, int zukaufSince);
  void BestellCode(int since, int until);
  void WarenTarifNr(int since, int until);
  void Kontierung(int mwst2Since, int dbSchemaSince, int datengeberSince);
  void PosArt();

 private:
  void Key(IEnum& wert);

  Y_Fields& m_f;
  Y_Archive& m_archive;
  IPosTabEntry& m_entry;
  Y_PosTabEntryDaten& m_daten;
  int m_version;
};
