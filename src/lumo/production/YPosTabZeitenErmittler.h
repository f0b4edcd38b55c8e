#pragma once
#include "lumo/production/YPosTabZaehlVisitor.h"
#include "platform/calc/YEinzelZeit.h"
#include "platform/trade/YKalkSchema.h"

class Y_KstZeitenEntry {
 public:
  Y_ID kostenstelleId;
  Y_LStringW kostenstelleNr, kostenstelleBez;
  Y_LStringW montageArt;  // as shown; empty for work in the factory
  double minuten = 0;
};
class Y_KstJeAplZeitenEntry {
 public:
  Y_ID kostenstelleId;
  Y_LStringW kostenstelleNr;
  Y_LStringW arbeitsPlatzNr;  // three digits at least: "007"
  double minuten = 0;
};
// Each in the order of its numbers, the last one of both joined to one text: "10" and "001" stand before "1" and "001".
// A workplace is the first single time met there, with the sum as its standard time.
class Y_ArbeitsPlatzZeitenListe : public Y_PtrArray<Y_EinzelZeit, Y_ListSingleTyp> {};
class Y_KostenstelleZeitenListe : public Y_PtrArray<Y_KstZeitenEntry, Y_ListSingleTyp> {};
class Y_KstJeAplZeitenListe : public Y_PtrArray<Y_KstJeAplZeitenEntry, Y_ListSingleTyp> {};

// Sums the minutes that the production of a document or a position takes. Each run adds to the ones before.
class Y_PosTabZeitenErmittler : public Y_PosTabZaehlVisitor {
  Y_CLASS(Y_PosTabZeitenErmittler)
  explicit Y_PosTabZeitenErmittler(int flags, IWorkerThread* thread = nullptr) : Y_PosTabZaehlVisitor(flags, thread) {}

  bool DoWork(IBeleg* beleg);
  bool DoWork(IPositionEntry* position, const Y_KalkSchema& schema);
  const Y_ArbeitsPlatzZeitenListe& GetZeitenJeArbeitsPlatz() const { return m_jeArbeitsPlatz; }
  const Y_KostenstelleZeitenListe& GetZeitenJeKostenstelle() const { return m_jeKostenstelle; }
  const Y_KstJeAplZeitenListe& GetZeitenJeKstJeApl() const { return m_jeKstJeApl; }

 protected:
  // Without mitTechnikZeiten the times from the technique module count for the cost centres alone.
  bool AddZeiten(IPosTabEntry* entry, int pieces, bool mitTechnikZeiten);
  bool Zaehle(IPosTabEntry& entry, int stueck) override { return AddZeiten(&entry, stueck, true); }
  double GetRohzeit(const Y_EinzelZeit* zeit) const;  // minutes of all its workers, for one unit of the quantity

 private:
  Y_EinzelZeit& ArbeitsPlatzVon(const Y_EinzelZeit& zeit);  // these three add the line that is missing
  Y_KstZeitenEntry& KostenstelleVon(const Y_EinzelZeit& zeit);
  Y_KstJeAplZeitenEntry& KstJeAplVon(const Y_EinzelZeit& zeit);

  Y_KalkSchema m_kalkSchema;
  Y_KostenstelleZeitenListe m_jeKostenstelle;
  Y_ArbeitsPlatzZeitenListe m_jeArbeitsPlatz;
  Y_KstJeAplZeitenListe m_jeKstJeApl;
};

// The same for wages: the technique module's times count for a workplace only where the purchase price is made of them.
class Y_PosTabLohnKostenErmittler : public Y_PosTabZeitenErmittler {
 public:
  using Y_PosTabZeitenErmittler::Y_PosTabZeitenErmittler;

 protected:
  bool Zaehle(IPosTabEntry& entry, int stueck) override;
};
