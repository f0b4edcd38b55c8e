#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "platform/calc/YArtikelBAnweisung.h"
#include "platform/core/YRefBasisSC.h"
#include "platform/trade/YReporterBasis.h"

class Y_VergleichsEntry {  // how two positions compare in one component
 public:
  bool bUnterschiedlich = false;
  bool bKennzeichenA = false;  // a note or a list, which has a comparison of its own
  bool bKennzeichenB = false;  // differs, and is not the technical data
  Y_LStringW strKey{};         // of the Y_AtPositionsKomponente
  Y_LStringW strBezeichnung{};
  Y_LStringW strWert{};  // of the first position
  Y_LStringW strErgebnis{};
};

class Y_PositionsVergleichsDaten : public Y_ObjArray<Y_VergleichsEntry> {
 public:
  const Y_VergleichsEntry* Find(const Y_LStringW& key) const;  // the first, whatever the case of the letters; or null
  Y_VergleichsEntry* Find(const Y_LStringW& key) {
    return const_cast<Y_VergleichsEntry*>(std::as_const(*this).Find(key));
  }
};

// Compares two positions of one kind, component by component and without tolerance. Only articles and constructions
// have components; prices are those of the company.
class Y_PositionsVergleicher : public Y_ReporterBasis, public Y_AnyEntryVisitor {
  Y_CLASS(Y_PositionsVergleicher)
  explicit Y_PositionsVergleicher(IWorkerThread* thread = nullptr) : Y_ReporterBasis(thread) {}

  bool DoWork(IPositionEntry* position, IPositionEntry* vglPosition);  // appends; a difference is no failure
  const Y_PositionsVergleichsDaten& GetVergleichsDaten() const { return m_daten; }

 protected:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;

  // Each of these appends a record.
  void VergleichePreis(IPositionEntry& a, IPositionEntry& b);
  void VergleicheVermassung(IPositionEntry& a, IPositionEntry& b);
  void VergleicheNotizen(const IPositionEntry& a, const IPositionEntry& b);
  void VergleicheZubehoere(const IPositionEntry& a, const IPositionEntry& b);
  void VergleicheTechnik(const Y_TechnikArtikelEntry& a, const Y_TechnikArtikelEntry& b);
  void VergleicheTechnik(const Y_KonstruktionsEntry& a, const Y_KonstruktionsEntry& b);
  void VergleicheBAnweisungen(const Y_KonstruktionsEntry& a, const Y_KonstruktionsEntry& b);

  // True: equal. Lists are equal in the same order only.
  static bool VergleichePositionsPreis(const Y_PosTabEntryPreis* a, const Y_PosTabEntryPreis* b);
  static bool VergleicheVermassung(const Y_PosTabEntryMenge* a, const Y_PosTabEntryMenge* b);
  static bool VergleicheZubehoer(const Y_ZubehoerListe* a, const Y_ZubehoerListe* b);
  static bool VergleicheFolgeZubehoer(const Y_FolgeZubehoerListe* a, const Y_FolgeZubehoerListe* b);
  static bool VergleicheBAnweisungen(const Y_ArtikelBAnweisungListe& a, const Y_ArtikelBAnweisungListe& b);
  static bool VergleicheTechnikDaten(const Y_ArchiveRef& a, const Y_ArchiveRef& b);  // also when both have none
  static bool VergleicheGrundDaten(const Y_ArchiveRef& a, const Y_ArchiveRef& b) {
    return VergleicheTechnikDaten(a, b);
  }

  Y_LStringW GetVermassungsAnzeigeText(const Y_PosTabEntryMenge* menge) const;
  Y_LStringW GetAnzahlAnzeigeText(int anzahl) const;

 private:
  void Add(const Y_AtPositionsKomponente& komponente, const Y_LStringW& wert, bool gleich);

  IPositionEntry* m_vglPosition = nullptr;
  Y_PositionsVergleichsDaten m_daten;
};
