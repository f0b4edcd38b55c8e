#pragma once
#include "lumo/documents/IBelegVisitor.h"
#include "lumo/evaluation/YPosTabAuswertungsAktualisierer.h"
#include "lumo/measurement/YAufmassDateien.h"
#include "lumo/measurement/YAufmassDatenBasis.h"
#include "lumo/measurement/YAufmassZuordnung.h"
#include "platform/calc/YAufmassData.h"
#include "platform/calc/YAufmassSettings.h"
#include "platform/core/YListPos.h"

// Does to the positions what the measuring tool noted for each item: removes, adds, or changes them piece by piece. A
// file with an item that cannot be read changes nothing. An item that does not fit the table does not stop the others;
// an abort does, and is a failure.
class Y_AufmassDatenEinleser : public IBelegVisitor, public Y_AufmassDatenBasis {
  Y_CLASS(Y_AufmassDatenEinleser)
  Y_AufmassDatenEinleser(IWorkSpace* workSpace, IWorkerThread* thread)
      : Y_AufmassDatenBasis(thread),
        m_workSpace(workSpace),
        m_aktualisierer(Y_AuswertungsVisitorBasis::RenewAllMode() | Y_AuswertungsVisitorBasis::StammdatenGelesen,
                        thread) {}

  // A quote or an order gets new positions only when every item succeeded; other documents stay as they are.
  bool DoWork(IBeleg* beleg, const Y_ExchangeItemClass* root, const Y_AufmassImportSettings& settings);
  bool DoWork(Y_PosTab* posTab, const Y_ExchangeItemClass* root, const Y_AufmassImportSettings& settings);  // in place
  const Y_AufmassDateien& GetDateien() const { return m_dateien; }  // of the pieces that it has changed
  bool HasNeuePositionen() const { return m_neuePositionen; }       // it has inserted some

  bool VisitAngebot(Y_Angebot* beleg) override;
  bool VisitAuftrag(Y_Auftrag* beleg) override;

 private:
  using Posten = Y_AufmassPosData;
  using Stueck = Y_AufmassStkData;
  using Stuecke = std::vector<const Stueck*>;

  bool VisitBelegIntern(IBeleg* beleg);
  const Item* GetBelegItem();
  const Sequence* GetPositionsSequence();
  bool ReadItems(std::vector<Posten>& alle);
  bool ProcessPosTab(Y_PosTab& posTab, std::vector<Posten> alle);  // without the updates of the document
  bool ProcessItem(Y_PosTab& posTab, const Posten& posten);
  void ReportProgress(const Posten& posten, int nummer, int anzahl) const;
  IPositionEntry* FindPosition(const Y_PosTab& posTab, const Posten& posten, Y_ListPos& pos);  // null is an error
  bool ProcessDeletePosition(Y_PosTab& posTab, const Posten& posten);
  bool RemovePosition(Y_PosTab& posTab, const Posten& posten);
  void ProcessAddDataRefs(const Posten& posten);

  // New positions
  bool ProcessInsertPosition(Y_PosTab& posTab, const Posten& posten);  // one for each size among its pieces
  bool AddPosition(Y_PosTab& posTab, const Posten& posten);
  std::unique_ptr<Y_KonstruktionsEntry> CreateNewKonstruktionsEntry(Y_PosTab& posTab, const Posten& posten);
  std::unique_ptr<Item> ImportPositionsDaten(const IBeleg& beleg, const Posten& posten);

  // The pieces of a changed position. Those that the tool has merged follow the changed one before them.
  struct Aenderung {
    Y_PosTab& PosTab;
    Y_KonstruktionsEntry& Position;
    const Y_ListPos Pos;
    Y_ListPos Letzte;  // of it and those split off
  };
  bool ProcessUpdatePositionen(Y_PosTab& posTab, const Posten& posten);  // wherever its pieces stand by now
  bool ProcessUpdatePosition(Y_PosTab& posTab, const Posten& posten);
  bool ProcessStuecke(Aenderung& aenderung, const Posten& posten);
  bool ProcessUpdateForEinzelStueck(Aenderung& aenderung, const Stueck& stueck, const Stuecke& gleiche);
  void ProcessInsertForEinzelStueck(const IPositionEntry& position);
  bool ProcessDeleteForEinzelStueck(IPositionEntry& position, const Stueck& stueck);
  bool ProcessMergeForEinzelStueck(IPositionEntry& quelle, IPositionEntry& ziel, const Stueck& stueck);
  Y_KonstruktionsEntry* CreateSplittEntry(Aenderung& aenderung, const Stueck& stueck, Y_Error& error);  // in the table
  bool CheckStueck(const IPositionEntry& position, const Stueck& stueck, bool verlaesstSie);
  bool TakeStueck(Y_KonstruktionsEntry& position, const Stueck& stueck);
  bool AdaptKonstruktionsMasse(Y_KonstruktionsEntry& position, const Stueck& stueck);
  void ReportProgress(int stueck, int anzahl) const;
  void AddHinweis(const Y_LStringW& key, const IPositionEntry& position);
  void ReportHinweise(const Y_PosTab& posTab);  // once the measures are taken over

  IWorkSpace* const m_workSpace;
  const Item* m_root = nullptr;
  Y_AufmassDateien m_dateien;
  bool m_neuePositionen = false, m_summierteKonstruktionen = false;
  std::optional<Y_AufmassZuordnung> m_zuordnung;
  std::optional<std::set<Y_ID>> m_bestellte;                    // pieces in purchase orders, once they are asked for
  std::map<Y_LStringW, std::map<Y_ID, Y_LStringW>> m_hinweise;  // the positions that each is about, and their numbers
  Y_PosTabAuswertungsAktualisierer m_aktualisierer;
};
