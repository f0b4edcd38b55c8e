#pragma once
#include "lumo/transfer/YTransferDatenEinleserBasis.h"

// What the work adds to the table keeps the number that it has in its file, and the table is brought up to date once,
// when the work has succeeded, and not after each line.
bool YImportiereInPosTab(Y_PosTab& posTab, const std::function<bool()>& arbeit);

// The first pass of every import of positions: each line of the file becomes an imported entry, which keeps what the
// line says. A format only completes its lines. It goes on behind one that fails, so that one run names them all; what
// was read stays in the table, so callers read into a copy.
class Y_PosTabEinleserBasis : public Y_TransferDatenEinleserBasis {
 public:
  const Y_Kid_Set& GetImportedPositionIds() const { return m_gelesen; }  // those that were read whole

 protected:
  using Class = Y_ExchangeItemClass;
  Y_PosTabEinleserBasis(Class* quelle, int mode, IWorkerThread* thread);
  struct Format {
    Y_LStringW VersionsKey;
    int Version;  // the newest
    bool MitHooks, MitUnterEntries;
  };
  bool ReadPositionen(Y_PosTab* posTab, const Format& format);  // false after an abort too
  virtual bool ErgaenzeImportDaten(Class& item, Y_ErrorLog& log) = 0;

  static bool IsOneOf(const Class& item, std::initializer_list<Y_LStringW> klassen);
  static void CompleteHandPreis(Class& item);  // where the line has no price build-up
  static void CompleteListen(Class& position);

 private:
  static constexpr int s_meisteStuecke = 1'000'000;  // of all positions of one file
  bool HasMoeglicheStueckzahlen(const Y_ExchangeItemSequence& positionen);
  bool ImportierePosition(Y_PosTab& posTab, const Y_LStringW& kurzBez, Class& item, const Format& format);
  bool ImportiereEntry(IPosTabEntry& entry, Class& item);
  static void ImportiereMassFormel(Class* item);  // into the notation of the user
  bool ImportUnterEntries(IPositionEntry& position, Class& item);
  bool ImportierePosExtension(IPositionEntry& position, Class& item);
  bool ImportiereZubehoer(IPositionEntry& position, Class& item);
  bool ImportiereFolgeZubehoer(IZubehoerEntry& zubehoer, Class& item);
  bool ImportListe(Class& item, const Y_LStringW& name, const std::function<bool(Class& zeile)>& importiere);

  Y_Kid_Set m_gelesen;
};
