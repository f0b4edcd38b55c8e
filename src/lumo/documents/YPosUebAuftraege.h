#pragma once
#include <set>

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/status/YPosUebData.h"
#include "lumo/status/YPositionsStatus.h"

// How the documents ask for pieces: to take them over, to hand them back, or to cut them off their origin.
namespace Y_PosUebAuftraege {
using Stuecke = Y_StkUebDataListe (IPositionEntry::*)() const;
using Test = std::function<bool(const IPositionEntry& position)>;
// The pieces of a position that have to do with the position that came from it.
using Kandidaten = bool (Y_PositionsStatus::*)(Y_StkUebDataListe& stuecke, const Y_PositionsStatus* nachfolger) const;

Y_PosUebData& Add(Y_PosUebDataListe& auftraege, const Y_ID& position, Y_StkUebDataListe stuecke);
bool IsGewaehlt(const IPositionEntry& position, const Y_MultiState& auswahl);  // by IBeleg::AT_Auswahl
void TakeWahl(Y_PosUebData& auftrag, const Y_MultiState& auswahl);             // and the accessories that are so

// A whole document moves: its positions that pass the test, each with these pieces.
Y_PosUebDataListe Komplett(const IBeleg& quelle, const Test& test, Stuecke stuecke, const Y_MultiState& auswahl = {});
Y_PosUebDataListe Gewaehlte(const IBeleg& quelle, const Y_MultiState& auswahl);  // so, all that is chosen
// What is left of a document to deliver, to bill or to credit: the target gets no line of 0 windows for what has gone
// already. A summed position is handed on once, and counts only the pieces beside it: if some have gone ahead into
// another document, it moves by itself and so keeps its whole quantity.
Y_PosUebDataListe Abzurechnende(const IBeleg& quelle, const IBeleg& ziel, const Test& test, Stuecke stuecke,
                                const Y_MultiState& auswahl = {});
Y_PosUebDataListe Unberechnete(const IBeleg& auftrag, const IBeleg& ziel, const Y_MultiState& auswahl);
// Takes pieces out of the requests, and those that are left without any. Answers how many pieces stay, by position. A
// summed position that comes without some of what it counts keeps its quantity.
using Bleibende = std::function<std::set<Y_ID>(const IPositionEntry& position)>;
std::vector<std::pair<const IPositionEntry*, int>> Lasse(Y_PosUebDataListe& auftraege, const IBeleg& quelle,
                                                         const Bleibende& bleibende);
// Leaves out what is so in the position behind: it was billed or delivered straight from there. Who asks for nothing
// else still does, and is refused.
void LasseErledigte(Y_PosUebDataListe& auftraege, const IBeleg& quelle, Y_StueckStatus::Test erledigt);
void LasseErledigte(Y_PosUebDataListe& auftraege, const IBeleg& quelle, const Bleibende& erledigte);
// The pieces of a position that are so, or those that came from such a piece of another one.
std::set<Y_ID> GetStuecke(const IPositionEntry& position, Y_StueckStatus::Test test);
std::set<Y_ID> GetStueckeAus(const IPositionEntry& herkunft, Y_StueckStatus::Test test, const IPositionEntry& position);
// Those of a call-off, or of its delivery note, that its main order has billed: it may do so before they are called
// off.
std::set<Y_ID> GetVorAbrufBerechnete(const IPositionEntry& position);
// What is left of one that has been taken over in part.
Y_PosUebDataListe Rest(const IBeleg& quelle, const Y_MultiState& auswahl);
// The positions of an order that pass the test, each with the pieces that it gave to the production order.
Y_PosUebDataListe Gefertigte(const IBeleg& auftrag, const IBeleg& betriebsAuftrag, const Test& test);

// A document that pieces came from. Null, which is reported: it was deleted, or it cannot be read for the moment.
IBeleg* RequireBeleg(const std::function<IBeleg*()>& finde, const Y_LStringW& geloescht);

// The order was changed after its lot was made, or the lot in production: what stands in the yard is not what the
// document says that has just asked the order for these pieces.
void ReportAndersGefertigte(const IBeleg& auftrag, const Y_PosUebDataListe& auftraege);

void ReportAusgelassen(const IPositionEntry& position);  // it stays behind
// What can be discarded was; for each position that stays open the user is told what keeps it so, if anything does.
void ReportOffene(const IBeleg& beleg, const std::function<Y_Error(const Y_PositionsStatus& status)>& gruende);
void ReportVerkauft(const IPositionEntry& option);  // nobody has chosen it, but its copy counts

// What a document offers beside its sale, or a position beside itself, alternatives and what is on demand: by id, each
// with the name that the user knows. A copy may make them a part of the sale, and then costs more than its source:
// whoever makes one notes them before its kinds change, and then names those that count.
using Optionen = std::vector<std::pair<Y_ID, Y_LStringW>>;
Optionen GetOptionen(const Y_PosTab& kopie);
Optionen GetOptionen(IPosTabEntry& kopie);
void ReportVerkaufte(const Y_PosTab& kopie, const Optionen& optionen);
void ReportVerkaufte(IPosTabEntry& kopie, const Optionen& optionen);

template <class Zeile>
bool ComesFrom(const Zeile& zeile, const IBeleg& vorgaenger) {
  return zeile.IsAusVorgBelegUebernommen() && zeile.GetVorgaengerBelegId() == vorgaenger.GetKid();
}

// Asks for pieces of the position that the line came from. False, which is reported: it was deleted.
bool AddVonHerkunft(Y_PosUebDataListe& auftraege, const Y_ID& zeile, const Y_PositionsStatus* status,
                    const IBeleg& vorgaenger, Kandidaten kandidaten);
template <class Zeile>
bool AddVonHerkunft(Y_PosUebDataListe& auftraege, const Zeile& zeile, const IBeleg& vorgaenger, Kandidaten kandidaten) {
  return AddVonHerkunft(auftraege, zeile.GetKid(), zeile.GetPosState(), vorgaenger, kandidaten);
}
// If the line came from that bill of quantities. This has no pieces, so the line names its own.
void AddRueckgabeAnLv(Y_PosUebDataListe& auftraege, const IPositionEntry& zeile, const IBeleg& lv);
// Its headings and remarks go back with the last position that came from it: what does not could not be taken again.
Y_PosUebDataListe TexteAnLv(const IBeleg& beleg, const IBeleg& lv);
}  // namespace Y_PosUebAuftraege
