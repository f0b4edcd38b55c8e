#pragma once
#include <map>
#include <set>
#include <unordered_map>
#include <unordered_set>

#include "lumo/takeover/YPositionsUebernahmeManager.h"

// What the documents for partners share: they get copies with pieces of their own, and the source stays as it is.
class Y_TransferUebernahmeManager : public Y_PositionsUebernahmeManager {
 public:
  using Y_PositionsUebernahmeManager::UebernehmeInBeleg;
  using Y_PositionsUebernahmeManager::Y_PositionsUebernahmeManager;
  bool UebernehmeInBeleg(IBeleg* quelle, IBeleg* ziel, const Y_PosUebDataListe& auftraege) override;

 protected:
  // The position that is asked for, until the next one is; for a supplier, with what it costs here. Null: reported.
  const IPositionEntry* FindVorlage(const Schritt& schritt);
  Position CreateKopie(const Schritt& schritt);  // of the position that is asked for; null: failed
  bool Send(const Schritt& schritt, Position kopie);
  // The source does not know what a partner was asked for, but the line does. A position that is asked for again takes
  // the place of that line, and this is the request for the pieces of both.
  Y_PosUebData Unite(const Schritt& schritt, IPositionEntry& neue);
  static std::unique_ptr<Y_PositionsStatus> CreateStatus(const Schritt& schritt, const Y_PosUebData& auftrag);
  void PrepareForEmpfaenger(const Schritt& schritt, IPositionEntry& kopie) const override;
  // Whether a line was made from the source, once something has been asked for. Lines of older documents note no
  // origin, but have the id of what they were made from.
  bool IsAusQuelle(const Y_StatusZeile& zeile, const IBeleg& quelle) const;
  // Takes in what a position has become: itself, or its attachments alone. Whatever else the document has of the same
  // pieces goes, since they were asked for otherwise, or stood in another position then. The user hears when such a
  // line had another price, or a text of his own.
  bool TakeOver(const Schritt& schritt, std::vector<Position> neue);

 private:
  using Zeilen = std::map<Y_ID, std::set<Y_ID>>;  // with pieces of the source
  // Those that the new ones replace, wholly or in part
  Zeilen FindUeberholte(const Schritt& schritt, const std::vector<Position>& neue);
  static Y_StatusZeile FindZeile(const Schritt& schritt, const Y_ID& kid);  // of the receiver
  static void SeparateIds(const Schritt& schritt, IPositionEntry& neue);
  void TellErsetzte(const Schritt& schritt, const Y_ID& kid, IPositionEntry& neue);
  void ReadStuecke(const Schritt& schritt);  // as they are before the first request
  void KeepNummer(const Schritt& schritt, IPositionEntry& neue);

  std::optional<std::unordered_map<Y_ID, Y_Kid_Array>> m_zeilen;  // by the pieces that they were asked for
  bool m_hatAndere = false;                            // the receiver has lines that the source does not bring anew
  std::vector<std::pair<Y_ID, Y_LStringW>> m_nummern;  // that the lines are to have
  Position m_mitKosten;
  std::unordered_set<Y_ID> m_vorhandene;  // the source's positions, their attachments and their pieces
  std::unordered_set<Y_ID> m_ersetzte;    // lines that the user has heard of: one may be split into many by now
};
