#pragma once
#include <functional>
#include <list>

#include "lumo/status/YPosUebData.h"
#include "lumo/status/YPositionsStatus.h"

// A line that has pieces: a position, or a row of a down payment. False: none.
struct Y_StatusZeile {
  IBeleg* Beleg = nullptr;
  IPositionEntry* Position = nullptr;
  IAbzTabEntry* Abzug = nullptr;

  explicit operator bool() const { return Position || Abzug; }
  Y_ID GetKid() const;
  const Y_PositionsStatus* GetStatus() const;  // may be null
  const Y_PosHerkunft& GetHerkunft() const;    // where its pieces came from; empty ids: from nowhere
  Y_PosHerkunft AlsHerkunft() const;           // for pieces that come from it
  bool ComesFrom(const Y_PosHerkunft& herkunft) const;
};

// How much there is for a summed position to count: nothing for what was discarded, and of an option what was chosen.
// Or all but the pieces that are still open in another sense.
using Y_OffeneStuecke = std::function<int(const IPositionEntry& position)>;
void YComputeBedarf(Y_ArtikelMenge& menge, const IPositionEntry& summe, const Y_OffeneStuecke& offene = nullptr);
double YGetBedarf(const IPositionEntry& summe, const Y_OffeneStuecke& offene = nullptr);

// The documents that one takeover or hand-back works on. Their totals and statuses wait until it ends, and are then
// renewed once each, however many positions have moved.
class Y_UebernahmeLauf {
 public:
  enum class Richtung { Vor, Zurueck };
  Y_UebernahmeLauf(IBeleg& von, IBeleg& nach, Richtung richtung);
  Y_UebernahmeLauf(const Y_UebernahmeLauf&) = delete;
  ~Y_UebernahmeLauf();
  bool Finish(Y_BelegListe& weitere);  // adds the others that have changed. False: the receiver's totals failed

  Y_StatusZeile Find(IBeleg& beleg, const Y_ID& kid);
  // Positions keep their ids from document to document, so an id alone does not tell where pieces came from.
  std::vector<Y_StatusZeile> FindUebernommene(IBeleg& beleg, const Y_PosHerkunft& herkunft);
  bool Holds(IBeleg& beleg, const Y_ID& kid);
  void NoteKopie(IBeleg& beleg, const Y_ID& vorlage, const Y_ID& kopie);  // which could not keep the id
  IPositionEntry* FindAusLv(IBeleg& beleg, const Y_ID& lvPos);  // that answers this entry of a bill of quantities
  Y_AbzTab* GetAbzTab(IBeleg& beleg);                           // null: it has none

  bool Put(const Y_StatusZeile& zeile, std::unique_ptr<Y_PositionsStatus> status);
  bool Update(const Y_StatusZeile& zeile);  // that has changed, but for its status
  void Give(const Y_StatusZeile& zeile, std::unique_ptr<Y_PositionsStatus> status, bool stuecke);  // to the receiver
  bool Leave(const Y_StatusZeile& zeile, std::unique_ptr<Y_PositionsStatus> rest);  // a line without pieces goes
  // In the place of the line with its id, else as a new one
  bool TakeOver(IBeleg& beleg, std::unique_ptr<IPositionEntry> position);
  bool TakeOver(IBeleg& beleg, std::unique_ptr<IAbzTabEntry> zeile);

 private:
  struct Teilnehmer;
  Teilnehmer& Von(IBeleg& beleg);
  Teilnehmer& Modify(IBeleg& beleg);
  void Bracket(Teilnehmer& teilnehmer) const;
  Y_StatusZeile FindTeilnehmende(const Y_PosHerkunft& herkunft);           // in a document that already takes part
  std::vector<Y_PosHerkunft> GetHerkuenfte(const Y_StatusZeile& vorlage);  // under which its receivers know it
  Y_LStringW FindHinweisZurSumme(const Y_StatusZeile& vorlage);
  void CompleteSummen();

  IBeleg &m_von, &m_nach;
  const Richtung m_richtung;
  std::list<Teilnehmer> m_teilnehmer;
};

// The way of some pieces through the positions that give them up: from the one that is asked to those behind it, which
// know them by other ids. Nothing changes before all have agreed.
class Y_StueckWeg {
 public:
  explicit Y_StueckWeg(const Y_PosUebData& auftrag) : m_auftrag(auftrag) {}
  bool Give(const Y_StatusZeile& zeile, Y_Uebergabe an, bool nurWeitergegebene = false);  // false: reported
  const Y_PosUebData& GetAuftrag() const { return m_auftrag; }  // with the pieces of the last position
  void Book(Y_UebernahmeLauf& lauf);

 private:
  Y_PosUebData m_auftrag;
  std::vector<std::pair<Y_StatusZeile, std::unique_ptr<Y_PositionsStatus>>> m_abgaben;
};
