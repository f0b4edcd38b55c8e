#include "lumo/einvoice/YERechnungZeilen.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/deductions/YAbzPosEntry.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/deductions/YNeueAbzTeilSummenEntry.h"
#include "lumo/deductions/YVorgAbzTeilSummenEntry.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/measures/YStueckInMenge.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YOhneWare.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/printdata/YDruckPreisMarkenErmittler.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/core/YEntlasse.h"
#include "platform/screen/IRTFStream.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YPreis.h"

namespace {
using BetraegeJeKey = std::map<Y_ID, Y_Currency>;

BetraegeJeKey JeMwstKey(const Y_NettoSummenListe& summen) {
  BetraegeJeKey betraege;
  for (const Y_NettoSummenListEntry& summe : summen) betraege[summe.IdMwst] += summe.NettoSumme;
  return betraege;
}

// Where there is no long text in the language of the view, the line goes by its short designation.
template <class Quelle>
Y_ERechnungZeile BeginZeile(const Quelle& quelle, Y_LumoAnsicht ansicht, const Y_LStringW& kennung) {
  IRTFStream text;
  quelle.GetLangText(text, ansicht);
  return {.Kennung = kennung, .KurzBez = quelle.GetKurzBez(), .LangText = text.GetText(IRTFStream::GetNewLineText())};
}

Y_ERechnungZeile Pauschal(Y_ERechnungZeile zeile, Y_Currency betrag, const Y_ID& mwstKey) {
  zeile.Menge.reset();
  zeile.Preis = zeile.Netto = betrag;
  zeile.MwstKey = mwstKey;
  return zeile;
}

// The line, and behind it as "4-2", "4-3" ... what belongs to it but is taxed under other keys.
bool AddMitWeiteren(Y_ERechnungDatenErstellerBasis& ersteller, const Y_ERechnungZeile& erste,
                    const BetraegeJeKey& weitere) {
  bool ok = ersteller.AddZeile(erste);
  int nummer = 1;
  for (const auto& [key, betrag] : weitere) {
    Y_ERechnungZeile zeile = Pauschal(erste, betrag, key);
    zeile.Kennung += L"-" + MakeString(++nummer);
    ok &= ersteller.AddZeile(zeile);
  }
  return ok;
}
}  // namespace

// ---- Positions

bool Y_PosTabERechnungZeilen::VisitPosTab(Y_PosTab* posTab) {
  m_positionen = 0;
  return Y_LumoVisitorHelper::VisitPosTabEntrys(posTab, *this, GetErsteller().GetError(), &GetErsteller());
}

// What was imported and belongs to no article yet has no line. Where it counts, the check of the sums refuses the
// invoice.
bool Y_PosTabERechnungZeilen::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  if (kind & (WithoutGoods | KonstruktionsVarEntry | AnyImported) || YIsLeereSumme(entry)) return true;
  if ((kind & (AnyZubehoer | AnyStueckListe)) && entry.IsSummiertesZubehoer()) return true;
  if (entry.IsPosition()) BeginPosition(entry);
  const bool ok = !YZaehlt(entry) || AddLineOf(entry, kind);
  return (!(kind & Parents) || VisitChildren(entry, GetErsteller().GetError())) && ok;
}

bool Y_PosTabERechnungZeilen::AddLineOf(IPosTabEntry& entry, Kinds kind) {
  if (entry.IsPosition()) return AddPositionsLine(entry);
  if (kind != AnbauEntry && !entry.IsAusgewiesen()) return true;  // an add-on is named also when it is settled, at 0.00
  if (entry.IsPosExtension()) return AddPosExtensionLine(entry);
  return entry.IsZubehoer() ? AddZubehoerLine(entry) : AddFolgeZubehoerLine(entry);
}

// A line needs a name, also in a document that does not number its positions.
void Y_PosTabERechnungZeilen::BeginPosition(const IPosTabEntry& entry) {
  ++m_positionen;
  m_posNummer = entry.GetPosNbr().ToString();
  if (m_posNummer.IsEmpty()) m_posNummer = MakeString(m_positionen);
  m_extension = m_zubehoer = m_teil = 0;
}

bool Y_PosTabERechnungZeilen::AddZubehoerLine(IPosTabEntry& entry) {
  return AddLine(entry, YTextOf(L"BESTELLDRUCK_POSNR_ZUBEHOER", {m_posNummer, MakeString(m_zubehoer++)}));
}

bool Y_PosTabERechnungZeilen::AddFolgeZubehoerLine(IPosTabEntry& entry) {
  const Y_LStringW zubehoer = MakeString(std::max(m_zubehoer - 1, 0));  // the last one with a line
  return AddLine(entry, YTextOf(L"BESTELLDRUCK_POSNR_FOLGEZUBEHOER", {m_posNummer, zubehoer, MakeString(m_teil++)}));
}

bool Y_PosTabERechnungZeilen::AddPosExtensionLine(IPosTabEntry& entry) {
  return AddLine(entry, YTextOf(L"BESTELLDRUCK_POSNR_ZUSCHLAG", {m_posNummer, MakeString(m_extension++)}));
}

bool Y_PosTabERechnungZeilen::AddLine(IPosTabEntry& entry, const Y_LStringW& kennung) {
  const Y_LumoAnsicht ansicht = GetErsteller().GetAnsicht();
  Y_DruckPreisMarkenErmittler marken(ansicht, Y_DruckPreisMarkenErmittler::Default());
  const bool ermittelt = marken.ErmittleDruckMarkenWerte(entry, {});  // the marks with VAT are not needed
  if (!ermittelt) GetErsteller().GetError().AddTailError(marken.GetError());

  Y_ERechnungZeile zeile = BeginZeile(entry, ansicht, kennung);
  zeile.ArtikelNr = entry.GetArtikelNr();
  zeile.Menge = marken.GetDruckMenge();
  zeile.Preis = marken.GetDruckEinzelPreis();
  zeile.Netto = marken.GetGesamtPreis();
  zeile.MwstKey = entry.GetIdMwstKey();

  Y_NettoSummenListe verrechnet;
  CollectVerrechnetes(entry, ansicht, verrechnet);
  BetraegeJeKey weitere = JeMwstKey(verrechnet);
  std::erase_if(weitere, [&](const auto& anteil) { return anteil.first == zeile.MwstKey || anteil.second.IsZero(); });
  for (const auto& [key, betrag] : weitere) {  // an entry with others below it is billed by the piece
    zeile.Netto -= betrag;
    zeile.Preis -= betrag / YStueckImBeleg(&entry);
  }
  // An invoice has to say how much was sold. Its format takes a price with as many places as that needs.
  const Y_Menge& menge = marken.GetMengeMalStk();
  const bool jeStueck = !weitere.empty() || !(marken.GetDruckMenge() == menge);
  if (jeStueck && menge.GetValue() != 0 && (marken.HasDruckEpAnpassung() || YZaehltNachMenge(entry))) {
    const Y_Waehrung& waehrung = YPositionVon(entry)->GetBeleg()->GetWaehrung(ansicht);
    zeile.Menge = menge;
    zeile.Preis = Y_Preis(zeile.Netto.ToDouble() / menge.GetValue(), &waehrung);
  }
  return AddMitWeiteren(GetErsteller(), zeile, weitere) && ermittelt;
}

// What stands in the price of an entry without being shown: the totals tax it under its own key all the same.
void Y_PosTabERechnungZeilen::CollectVerrechnetes(IPosTabEntry& entry, Y_LumoAnsicht ansicht,
                                                  Y_NettoSummenListe& anteile) {
  for (IPosTabEntry* kind : GetChildren(entry)) {
    if (kind->IsAusgewiesen() || kind->IsSummiertesZubehoer()) continue;
    anteile.AddTail({.NettoSumme = kind->GetEigenAnteilEinzelPreis(ansicht) * YStueckImBeleg(kind),
                     .IdMwst = kind->GetIdMwstKey()});
    CollectVerrechnetes(*kind, ansicht, anteile);
  }
}

// ---- Down payments

bool Y_AbzTabERechnungZeilen::VisitAbzTab(Y_AbzTab* table) {
  return table && std::ranges::all_of(YHoldZeilen(*table), [&](IAbzTabEntry* row) {
           if (GetErsteller().HasToAbort()) return false;
           // A row of the second VAT has the net amount of another one once more.
           return YNamed(row->IsDoppel() || row->Visit(*this), GetErsteller().GetError(), row);
         });
}

bool Y_AbzTabERechnungZeilen::VisitAbzPosEntry(Y_AbzPosEntry* row) {
  if (!row) return false;
  ++m_positionen;
  const Y_LumoAnsicht ansicht = GetErsteller().GetAnsicht();
  Y_ERechnungZeile zeile =
      BeginZeile(*row, ansicht, row->GetPosNbr().IsEmpty() ? MakeString(m_positionen) : row->GetPosNbr());
  zeile.ArtikelNr = row->GetArtikelNr();
  const Y_NettoSummenListe summen = row->GetAntPosGesamtSummen(ansicht);
  if (summen.IsEmpty()) return true;  // an optional position: nothing is billed, and no sum has its rate
  const Y_ID key = summen.front().IdMwst;
  BetraegeJeKey weitere = JeMwstKey(summen);
  weitere.erase(key);
  return AddMitWeiteren(GetErsteller(), Pauschal(zeile, summen.GetMwstFaehigeNettoSumme(key, false), key), weitere);
}

// Position by position, what was billed before stands in the positions.
bool Y_AbzTabERechnungZeilen::VisitVorgAbzTeilSummenEntry(Y_VorgAbzTeilSummenEntry* row) {
  return row && row->GetAbzTab() && (row->GetAbzTab()->IsPosModeSet() || AddTeilSummenLine(*row));
}

bool Y_AbzTabERechnungZeilen::VisitNeueAbzTeilSummenEntry(Y_NeueAbzTeilSummenEntry* row) {
  return row && AddTeilSummenLine(*row);
}

bool Y_AbzTabERechnungZeilen::AddTeilSummenLine(const IAbzTabEntry& row) {
  const Y_LumoAnsicht ansicht = GetErsteller().GetAnsicht();
  const Y_LStringW kennung = YTextOf(L"BESTELLDRUCK_POSNR_AZPOS", {MakeString(++m_teilSummen)});
  return GetErsteller().AddZeile(
      Pauschal(BeginZeile(row, ansicht, kennung), row.GetNettoBetrag(ansicht), row.GetMwstId()));
}

// ---- Totals

bool Y_SumTabERechnungZeilen::VisitSumTab(Y_SumTab* table) {
  return table && std::ranges::all_of(YHoldZeilen(*table), [&](ISumTabEntry* line) {
           if (GetErsteller().HasToAbort()) return false;
           return YNamed(line->Visit(*this), GetErsteller().GetError(), line);
         });
}

bool Y_SumTabERechnungZeilen::VisitLine(ISumTabEntry& line) {
  const auto* const zuAbschlag = dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(&line);
  if (!zuAbschlag || line.IsImportedZuAbschlagEntry() || line.IsInAktiv() || line.IsVerrechnet()) return true;
  // A security applies to all keys, whatever its line holds.
  if (zuAbschlag->GiltFuerAlleMwstKeys() || line.IsSicherheitsEinbEntry()) return AddAbschlagLines(line);
  const Y_Currency betrag = line.GetZuschlagBetrag(GetErsteller().GetAnsicht());
  return betrag.IsZero() || !zuAbschlag->HasWirkung() || AddZuschlagLine(line, betrag, zuAbschlag->GetMwstId());
}

// The shares are read from the totals before and behind the line. Spread anew, they could miss those by a cent, and by
// much more where a key has charges and credits.
bool Y_SumTabERechnungZeilen::AddAbschlagLines(const ISumTabEntry& line) {
  const Y_LumoAnsicht ansicht = GetErsteller().GetAnsicht();
  Y_SumTab* const table = line.GetSumTab();
  Y_ListPos pos;
  if (!table || !table->pFindKey(line.GetKid(), pos)) return false;
  Y_NettoSummenListe davor, anteile;
  if (!GetNettoSummenVor(&line, *table, davor) || !GetNettoSummenVor(table->pNext(pos), *table, anteile)) return false;
  anteile.SubtractCondensed(davor);
  const Y_Currency summe = anteile.GetNettoSumme();  // none: there was nothing to take it off
  if (summe != line.GetZuschlagBetrag(ansicht) && !summe.IsZero())
    return YFail(GetErsteller().GetError(), L"ERF_ERR_ERECHNUNG_ABSCHLAG", {line.GetKurzBez()});
  bool ok = true;
  for (const auto& [key, betrag] : JeMwstKey(anteile)) ok &= betrag.IsZero() || AddZuschlagLine(line, betrag, key);
  return ok;
}

// At the net sum, what the VAT lines tax holds: behind a partial invoice they have spread a retention a little
// otherwise.
bool Y_SumTabERechnungZeilen::GetNettoSummenVor(const ISumTabEntry* line, Y_SumTab& table, Y_NettoSummenListe& netto) {
  const Y_LumoAnsicht ansicht = GetErsteller().GetAnsicht();
  const bool versteuert = line && line->IsNettoSummenEntry() && table.GetMwstSettings()->IsMwstBerechnungAktiv();
  Y_SumTabSummenErsteller summen;
  if (!summen.DoWork(&table, line && !versteuert ? X_Id(line->GetKid()) : X_Id()))
    return YFail(GetErsteller().GetError(), summen.GetError());
  if (!versteuert) netto = summen.GetNettoBetraegeJeMwst(ansicht);
  for (const Y_SummeJeMwstEntry& summe : summen.GetBruttoBetraegeJeMwst(ansicht))
    if (versteuert && !summe.Doppel) netto.AddTail({.NettoSumme = summe.NettoSumme, .IdMwst = summe.MwstId});
  return true;
}

bool Y_SumTabERechnungZeilen::AddZuschlagLine(const ISumTabEntry& line, Y_Currency betrag, const Y_ID& mwstKey,
                                              const Y_LStringW& beschreibung, const std::optional<Y_Prozent>& satz) {
  const Y_LStringW kennung = YTextOf(L"BESTELLDRUCK_POSNR_ZUABSCHLAG", {MakeString(++m_zeilen)});
  Y_ERechnungZeile zeile = Pauschal(BeginZeile(line, GetErsteller().GetAnsicht(), kennung), betrag, mwstKey);
  zeile.Beschreibung = beschreibung;
  zeile.Satz = satz;
  return GetErsteller().AddZeile(zeile);
}
