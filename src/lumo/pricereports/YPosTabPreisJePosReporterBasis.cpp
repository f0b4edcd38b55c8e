// The walk and the cells
#include "lumo/pricereports/YPosTabPreisJePosReporterBasis.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YPosNummer.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/pricereports/YPreisLeiter.h"
#include "lumo/production/YPosTabEntryZeit.h"
#include "lumo/subentries/IFolgeZubehoerEntry.h"
#include "lumo/subentries/IPosExtensionEntry.h"
#include "lumo/subentries/IZubehoerEntry.h"
#include "lumo/totals/YMwstBerechner.h"
#include "platform/core/YDouble.h"
#include "platform/core/YItemParts.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
using Basis = Y_PosTabPreisJePosReporterBasis;
using K = Y_PreisKomponente;
constexpr Y_LStringW s_subPosListe = L"prep_subposliste", s_posExtListe = L"prep_posextliste",
                     s_folgeZubListe = L"prep_folgzubliste";
// Rates cannot be added up. ValuesToExchangeItem therefore stores share and whole under these
// keys, and SummenToExchangeItem forms the rate anew from their sums.
constexpr Y_LStringW s_ant = L"_ant", s_ges = L"_ges";  // behind the key of a rate: its two parts
constexpr Y_LStringW s_stundenKey = L"dbjestd_ges";
}  // namespace

Y_PreisZeilenWerte Y_PreisZeilenWerte::DesArtikels(const Y_PosTabEntryPreis& preis, const Y_PosTabEntryZeit& zeit,
                                                   int stueck) {
  // JeStueck first derives everything from the article's share of each price stage; the list price
  // flags and the three rates are then replaced by what the price itself says. The amount per hour
  // and the times stay as derived. The function holds a reference to preis.
  Y_PreisZeilenWerte werte = JeStueck([&preis](Y_PreisStufe stufe) { return Y_PreisLeiter::GetAnteil(preis, stufe); },
                                      zeit.GetEinzelZeitAnteilArtikel(), stueck);
  werte.EinzelnMitListenPreis = werte.GesamtMitListenPreis = preis.HasListenPreis();
  werte.Rabattsatz = preis.GetRabattProzentExtern();  // these three for one unit of its quantity
  werte.Deckungssatz = Y_Percent::CalcPercent(preis.GetArtikelPreis().GetValue(), preis.GetVkPreisBasis().GetValue());
  werte.Gewinnsatz = Y_GewinnSatzBerechner::CalcGewinnSatz(preis.GetArtikelPreis(), preis.GetGewinn());
  return werte;
}

// Gesamt keeps its own copy of betrag and multiplies on each call: 40.00 for one piece and stueck
// 3 give 120.00. The rates and the amount per hour are taken from one piece, as the quantity would
// cancel out.
Y_PreisZeilenWerte Y_PreisZeilenWerte::JeStueck(Quelle betrag, const Y_ArbeitsZeit& zeit, int stueck) {
  return {.Einzeln = betrag,
          .Gesamt = [=](Y_PreisStufe stufe) { return betrag(stufe) * stueck; },
          .Rabattsatz = Y_Percent::CalcPercent(betrag(K::Rabatt), betrag(K::GrundPreis)),
          .Deckungssatz = Y_Percent::CalcPercent(betrag(y_derPreis), betrag(K::VerkaufsPreis)),
          .Gewinnsatz = Y_GewinnSatzBerechner::CalcGewinnSatz(betrag(y_derPreis), betrag(K::Gewinn)),
          .DbJeStunde = JeStunde(betrag(K::DeckungsBeitrag), zeit.GetArbeitsStunden()),
          .EinzelZeit = zeit,
          .GesamtZeit = zeit * stueck,
          .ZeitZumGesamt = zeit * stueck};
}

Y_Currency Y_PreisZeilenWerte::JeStunde(Y_Currency betrag, double stunden) {
  // Without hours the division would give infinity or NaN, so the result is a zero amount. A
  // margin of 30.00 in 0.5 hours gives 60.00.
  return AreDoublesEqual(stunden, 0) ? Y_Currency() : Y_Currency::FromDouble(betrag.ToDouble() / stunden);
}

Basis::Y_PosTabPreisJePosReporterBasis(const Y_PreisReportSettings& settings, IWorkerThread* thread)
    : Y_PosTabSpaltenReporter(settings, thread), m_settings(settings) {}

bool Basis::Init(IBeleg* beleg) { return Y_LumoReportVisitor::Init(beleg); }

bool Basis::Init(IPositionEntry* position) {  // the entries below it are of its kind
  // Flags are only added to the mode, and this must happen before the walk. Otherwise the options
  // below an alternative position would be judged by a mode that leaves them out.
  if (position && position->IsAlternativ()) m_mode |= MitAlternativen;
  if (position && position->IsBedarf()) m_mode |= MitBedarf;
  return Y_LumoReportVisitor::Init(position);
}

bool Basis::DoWork(IBeleg* beleg, Y_Report& report) {
  if (!beleg) return false;
  bool ok = Init(beleg);
  // The &= does not short-circuit, so the walk runs even if Init failed. GetReport stands to the
  // left of && for the same reason: with ok in front, a failure would suppress the page.
  ok &= VisitPosTab(beleg->GetPositionsDaten());
  return GetReport(report, beleg) && ok;
}

bool Basis::DoWork(IPositionEntry* position, Y_Report& report) {
  if (!position) return false;
  bool ok = Init(position);
  ok &= position->Visit(*this);
  return GetReport(report, position) && ok;
}

// ---- The walk

bool Basis::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // The order decides. Kinds without a row leave first, and MitPreis leads to a position before
  // any other type is asked for.
  if (kind & OhneZeile) return true;
  if (kind & MitPreis) return VisitPositionEntry(dynamic_cast<IPositionEntry*>(&entry));
  if (entry.IsPosExtension()) return VisitPosExtensionEntry(dynamic_cast<IPosExtensionEntry*>(&entry));
  // Asked before IsZubehoer, so that an accessory summed elsewhere gets no row of its own even if
  // both hold. Its parts are not visited from here either.
  if (entry.IsSummiertesZubehoer()) return true;
  if (entry.IsZubehoer()) return VisitSubPositionEntry(dynamic_cast<IZubehoerEntry*>(&entry));
  // What is left is taken for a part of an accessory. If it is none, the cast gives null and the
  // visit fails.
  return VisitFolgeZubehoerEntry(dynamic_cast<IFolgeZubehoerEntry*>(&entry));
}

// Appends the row, makes it the current parent while it is filled, and takes it off again. There
// is no return between push and pop, and there must be none: a row left on the stack would become
// the parent of the entries that follow. A failure in the base data does not stop fill.
bool Basis::VisitZeile(IPosTabEntry& entry, Sequence* liste, Text name, const std::function<bool(Item&)>& fill) {
  if (!liste) return false;
  Item& row = liste->AddNew<Item>(name);
  // Summen::Add later reads this mark and leaves out the row's own cells. Positions are not
  // marked, whatever Counts would say of them.
  if (!entry.IsPosition() && !Y_PositionsPreis::Counts(entry)) row.AddItem(s_ohneSumme, true);
  PushParent(&row);
  bool ok = BaseDataToExchangeItem(&entry, &row);
  ok &= fill(row);
  PopParent();
  return ok;
}

bool Basis::VisitPositionEntry(IPositionEntry* position) {
  return position && VisitZeile(*position, GetPositionsListe(), L"prep_pos", [&](Item& row) {
           const bool ok = PositionDataToExchangeItem(position, &row);
           // The children are visited even when the position's own data failed, so their rows are
           // still collected.
           return VisitPosChildEntrys(position) && ok;
         });
}

bool Basis::VisitSubPositionEntry(IZubehoerEntry* zubehoer) {
  // The list is fetched as an argument, before VisitZeile pushes the new row. At that moment the
  // parent is still the row above, so the accessory lands below its position and not below itself.
  return zubehoer && VisitZeile(*zubehoer, GetSubPositionsListe(), L"prep_subpos", [&](Item& row) {
           const bool ok = SubPositionDataToExchangeItem(zubehoer, &row);
           return VisitSubPosChildEntrys(zubehoer) && ok;
         });
}

bool Basis::VisitFolgeZubehoerEntry(IFolgeZubehoerEntry* teil) {
  return teil && VisitZeile(*teil, GetFolgeZubehoerListe(), L"prep_folgezub",
                            [&](Item& row) { return FolgeZubehoerDataToExchangeItem(teil, &row); });
}

bool Basis::VisitPosExtensionEntry(IPosExtensionEntry* extension) {
  // An extension without an owner fails here, before a row is added for it.
  return extension && extension->GetOwner() &&
         VisitZeile(*extension, GetPosExtensionListe(), L"prep_posext",
                    [&](Item& row) { return PosExtensionDataToExchangeItem(extension, &row); });
}

bool Basis::VisitPosChildEntrys(IPositionEntry* position) {
  // The parent is the row that VisitZeile has just pushed, so this only works from within its fill
  // function.
  Item* row = YItemClass(GetParent());
  if (!position || !row) return false;
  // The lists must exist before the children are visited: their visits look them up in this row,
  // and VisitZeile fails without a list.
  AddUnterListen(*row);
  return VisitChildren(*position, GetError());
}

bool Basis::VisitSubPosChildEntrys(IZubehoerEntry* zubehoer) {
  Item* row = YItemClass(GetParent());
  if (!zubehoer || !row) return false;
  AddFolgeZubehoerListe(*row);
  return VisitChildren(*zubehoer, GetError());
}

void Basis::AddUnterListen(Item& position) {
  position.AddNew<Sequence>(s_subPosListe);
  position.AddNew<Sequence>(s_posExtListe);
}

void Basis::AddFolgeZubehoerListe(Item& zubehoer) { zubehoer.AddNew<Sequence>(s_folgeZubListe); }

Y_ExchangeItem* Basis::PopParent() {
  Y_ExchangeItem* item = GetParent();
  // On an empty stack nothing is removed and the result is null.
  if (!m_parentStack.empty()) m_parentStack.pop_back();
  return item;
}

Y_ExchangeItemSequence* Basis::GetSubPositionsListe(Item* position) { return YItemSequence(position, s_subPosListe); }
Y_ExchangeItemSequence* Basis::GetPosExtensionListe(Item* position) { return YItemSequence(position, s_posExtListe); }
Y_ExchangeItemSequence* Basis::GetFolgeZubehoerListe(Item* zubehoer) {
  return YItemSequence(zubehoer, s_folgeZubListe);
}

// ---- Cells

bool Basis::IsAusgeblendet(const IPosTabEntry& entry) const {
  // A part goes with the accessory in whose price it is, also when it is no option itself.
  const IPosTabEntry* const option = entry.IsPosition() ? &entry : YOptionVon(entry);
  // Any one of the three conditions hides the entry. If YOptionVon finds no option, the mode plays
  // no part.
  return entry.IsUnterdrueckt() || YIsUnterVariante(entry) ||
         (option && YIsUnerwuenscht(*option, IsModeSet(MitAlternativen), IsModeSet(MitBedarf)));
}

void Basis::KennungToExchangeItem(const IPosTabEntry& entry, Item& row, Text nummernCss) const {
  const auto* position = dynamic_cast<const IPositionEntry*>(&entry);
  const Y_LStringW css = position ? nummernCss : L"value";
  // Only positions have these two numbers. For other entries the text is empty and the class is
  // plain "value", whatever nummernCss says.
  AngabeToExchangeItem(L"pos", position ? position->GetPosNbr().ToString() : Y_LStringW(), row, css);
  AngabeToExchangeItem(L"lumo_lvnr", position ? position->GetPosNbrArchitekt().ToString() : Y_LStringW(), row, css);
  AngabeToExchangeItem(L"nummer", entry.GetArtikelNr(), row);
  // The flag can only be true below a position; for the position itself it is false.
  AngabeToExchangeItem(L"lumo_zubdartsintern", !position && entry.GetDaten().m_intern, row);
}

void Basis::TexteToExchangeItem(const IPosTabEntry& entry, Item& row) const {
  const IWarenGruppe* gruppe = YGetWarenGruppenServer().GetEntry(entry.GetWarenGruppe());
  AngabeToExchangeItem(L"kurzbezeichnung", entry.GetKurzBez(), row);
  AngabeToExchangeItem(L"warengruppe", YGetKurzBez(gruppe).GetValue(), row);
}

void Basis::RememberWert(Text key, Y_Currency betrag, Item& row) { row.AddNew<Item>(key).AddItem(s_oriValue, betrag); }

void Basis::BetragToExchangeItem(const Y_PreisSpalte& spalte, Y_Currency betrag, Item& row, Text css,
                                 bool empty) const {
  // A hidden stage is decided on first, and the amount is then not handed on to the cell.
  if (IsVerborgen(spalte.Stufe)) VerborgenToExchangeItem(spalte.Key, css, empty, row);
  else ReportValueToExchangeItem(spalte.Key, css, betrag, empty, &row, true);
}

void Basis::SatzToExchangeItem(const Y_PreisSpalte& spalte, const Y_Prozent& satz, Item& row, Text css,
                               bool empty) const {
  if (IsVerborgen(spalte.Stufe)) VerborgenToExchangeItem(spalte.Key, css, empty, row);
  else ReportValueToExchangeItem(spalte.Key, css, satz, empty || satz.IsInfinite(), &row, 2, true);
}

void Basis::ValuesToExchangeItem(const Y_PreisZeilenWerte& werte, Item& row) const {
  static constexpr Y_LStringW css = L"value_bb";
  for (const Y_PreisSpalte& spalte : y_preisSpalten) {
    // The loop runs over all known price columns, so those that were not chosen have to be skipped
    // here, along with columns that show no price.
    if (spalte.Art == Y_PreisSpalte::Angabe || !IsUsed(spalte.Key)) continue;
    if (spalte.IsBetrag()) {
      const bool einzeln = spalte.Art == Y_PreisSpalte::Einzeln;
      const auto& quelle = einzeln ? werte.Einzeln : werte.Gesamt;
      const bool mitListenPreis = einzeln ? werte.EinzelnMitListenPreis : werte.GesamtMitListenPreis;
      // A column with a Bezug shows the difference of two stages: 50.00 less 35.00 gives 15.00.
      // The amount is passed on even if the cell is to stay empty.
      BetragToExchangeItem(spalte, quelle(spalte.Stufe) - (spalte.Bezug ? quelle(spalte.Bezug) : Y_Currency()), row,
                           css, werte.Leer || (spalte.Stufe == K::ListenPreis && !mitListenPreis));
      continue;
    }
    // Taken from Gesamt, so that each row weighs by its quantity. Three pieces with 10 of 40 store
    // 30 and 120, one piece with 30 of 80 stores 30 and 80; the sum is 60 of 200, thus 30 percent,
    // and not the mean of 25 and 37.5.
    RememberWert(spalte.Key + s_ant, werte.Gesamt(spalte.Stufe), row);
    if (spalte.Art == Y_PreisSpalte::JeStunde) {
      // These hours must belong to the same quantity as the margin stored above, as the sum row
      // divides one total by the other.
      row.AddNew<Item>(s_stundenKey).AddItem(s_oriValue, werte.ZeitZumGesamt.GetArbeitsStunden());
      BetragToExchangeItem(spalte, werte.DbJeStunde, row, css, werte.Leer);
      continue;
    }
    RememberWert(spalte.Key + s_ges, werte.Gesamt(spalte.Bezug), row);
    // The rate comes from werte and is not formed from the two stored amounts, since DesArtikels
    // sets its own. Every stage other than Rabatt and Gewinn takes Deckungssatz.
    const Y_Prozent& satz = spalte.Stufe == K::Rabatt   ? werte.Rabattsatz
                            : spalte.Stufe == K::Gewinn ? werte.Gewinnsatz
                                                        : werte.Deckungssatz;
    SatzToExchangeItem(spalte, satz, row, css, werte.Leer);
  }
  AngabeToExchangeItem(L"einzelzeit", Y_Menge(werte.EinzelZeit.GetArbeitsMinuten(), Y_EinheitId::Minute), row, css,
                       werte.Leer);
  AngabeToExchangeItem(L"gesamt_fertigungsminuten", Y_Menge(werte.GesamtZeit.GetArbeitsMinuten(), Y_EinheitId::Minute),
                       row, css, werte.Leer);
}

// Every amount is zero, so only time can enter the sums. With a column for the margin per hour,
// two pieces of 30 minutes add one hour and no margin, which lowers the summed amount per hour.
// Without a time nothing is added and the result is false.
bool Basis::UnterdruecktesToExchangeItem(IPosTabEntry& entry, int stueck, Item& row) {
  SetIgnoreRow(&row);
  const auto zeit = CreateZeit(entry);
  const auto ohnePreis = [](Y_PreisStufe) { return Y_Currency(); };
  if (zeit)
    ValuesToExchangeItem(Y_PreisZeilenWerte::JeStueck(ohnePreis, zeit->GetEinzelZeitAnteilArtikel(), stueck), row);
  return zeit != nullptr;
}

// ---- Sums

Basis::Summen::Summen(const Y_ExchangeItem* root) {
  // A null root leaves all sums at zero.
  if (root) Add(*root);
}

// Descends until an item holds an original value; the item's name is then the key to add under.
// Currency goes to the amounts. Of the other values only the hours count, so the rates in the
// cells are passed over.
void Basis::Summen::Add(const Y_ExchangeItem& item) {
  const Item* row = item.GetExchangeItemClass();
  if (const Y_ExchangeValue* wert = YItemValue(row, s_oriValue)) {
    if (const auto* betrag = std::get_if<X_Currency>(&wert->GetData()))
      m_betraege[item.GetName()] += betrag->GetValue();
    else if (item.GetName() == s_stundenKey) m_stunden += wert->GetDoubleValue();
  } else if (item.GetExchangeNode()) {
    const bool ohneSumme = row && row->GetItemValue(s_ohneSumme);  // its own cells, not the rows below it
    // In a marked row, children that are items are its cells and are skipped. Children without an
    // item class, such as the lists of rows, are still entered, and each row in them is judged by
    // its own mark.
    for (const auto& child : *item.GetExchangeNode())
      if (!ohneSumme || !child->GetExchangeItemClass()) Add(*child);
  }
}

Y_Currency Basis::Summen::operator[](Text key) const {
  // A key that no row has used gives zero, and looking it up does not create an entry.
  const auto found = m_betraege.find(key);
  return found == m_betraege.end() ? Y_Currency() : found->second;
}

void Basis::SummenToExchangeItem(const Summen& summen, Text labelKey, Text css, const SummeVon& betrag,
                                 Item& row) const {
  for (const Y_PreisReportTextMarke* marke : m_settings.GetUsedTM()) {
    Text key = marke->GetKey();
    const auto spalte = std::ranges::find(y_preisSpalten, key, &Y_PreisSpalte::Key);
    // A text mark that is no price column counts as Angabe. The branches that use *spalte are then
    // never reached, which matters because it would be the end iterator.
    const auto art = spalte == y_preisSpalten.end() ? Y_PreisSpalte::Angabe : spalte->Art;
    const Y_Currency anteil = summen[key + s_ant], gesamt = summen[key + s_ges];
    if (art == Y_PreisSpalte::JeStunde) {
      // Formed from the totals: margins of 60.00 in 1.5 hours give 40.00, whatever the single rows
      // showed.
      BetragToExchangeItem(*spalte, Y_PreisZeilenWerte::JeStunde(anteil, summen.GetStunden()), row, css, false);
    } else if (art == Y_PreisSpalte::Quote) {
      // CalcGewinnSatz takes the base first and the profit second, while CalcPercent takes the
      // share first.
      const Y_Prozent satz = spalte->Stufe == K::Gewinn ? Y_GewinnSatzBerechner::CalcGewinnSatz(gesamt, anteil)
                                                        : Y_Prozent(Y_Percent::CalcPercent(anteil, gesamt));
      SatzToExchangeItem(*spalte, satz, row, css, false);
    } else if (const auto summe = art == Y_PreisSpalte::Angabe ? std::nullopt : betrag(*spalte)) {
      // Reached only if the function gave an amount. With nullopt the column falls through to the
      // empty cell below.
      BetragToExchangeItem(*spalte, *summe, row, css, false);
    } else {
      // The label appears only if "pos" is among the chosen columns; every other column without an
      // amount gets an empty cell.
      ReportValueToExchangeItem(key, css, key == L"pos" ? YTextOf(labelKey) : Y_LStringW(), false, &row);
    }
  }
}
