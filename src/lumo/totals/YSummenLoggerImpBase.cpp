/*
 * Turns lists of sums into sections and writes them as a page or into a workbook. Each Log method
 * for a list builds columns of typed values and a few totals, then calls the virtual Write, where
 * the two kinds differ in layout and format. The page is gathered in memory and becomes a file in
 * Close. The workbook is filled at once, and its row counter also tells whether it is connected,
 * so the constructor must have succeeded before anything is written there.
 */
#include "lumo/totals/YSummenLoggerImpBase.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/totals/YFibuSummenListe.h"
#include "lumo/totals/YNettoSummenListe.h"
#include "lumo/totals/YSummenJeMwstListe.h"
#include "lumo/totals/YVertreterSummenListe.h"
#include "platform/appfw/YSettings.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YFSSession.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YAtUmsatzAnalyseArt.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YStammdaten.h"

namespace {
using enum Y_ReportEntry::AT_Format;
using Spalte = Y_SummenLoggerImpBase::Spalte;
// The key of the goods group is a constant of its own because the workbook finds the column by it
// and drops it.
constexpr Y_LStringW s_unbekannt = L"-", s_warenGruppe = L"WARENGRUPPE", s_gesamt = L"LUMO_GESAMTSUMME";

// Makes the columns of a list; those that several lists have are named.
template <class Liste>
struct Spalten {
  using Entry = typename Liste::Entry;
  // Only a reference, so the helper must not outlive the Log call that makes it.
  const Liste& liste;

  // The value may be a pointer to a member or a function, as std::invoke takes both. Each column
  // gets one value per entry in the order of the list, so the same index gives the same entry in
  // all columns.
  Spalte operator()(const Y_LStringW& key, auto wert) const {
    Spalte spalte{key, {}};
    for (const Entry& entry : liste) spalte.Werte.emplace_back(std::invoke(wert, entry));
    return spalte;
  }
  // An id without a record still fills its cell, with a dash; leaving it out would move the later
  // rows of this column up.
  Spalte Satz(const Y_LStringW& key, auto& server, auto kid) const {  // of the master data, by its short name
    return (*this)(key, [&](const Entry& entry) {
      const auto* satz = server.GetEntry(entry.*kid);
      return satz ? satz->GetKurzBez() : s_unbekannt;
    });
  }
  Spalte Traeger(const Y_LStringW& key, const Y_AtUmsatzAnalyseArt& art) const {
    return (*this)(key, [&](const Entry& entry) {
      const X_String name = Y_SummenLoggerImpBase::GetUmsatzTraegerKurzBez(art, entry.IdUmsatzTraeger);
      return name.IsNull() ? s_unbekannt : name.GetValue();
    });
  }
  Spalte Netto() const { return (*this)(L"SUMME_NETTO", &Entry::NettoSumme); }
  Spalte Mwst() const { return Satz(L"MWSTKEY", YGetMWSTKeySystemServer(), &Entry::IdMwst); }
  Spalte Mwst2() const { return Satz(L"MWSTKEY2", YGetMWSTKeySystemServer(), &Entry::IdMwst2); }
  Spalte Gruppe() const { return Satz(s_warenGruppe, YGetWarenGruppenServer(), &Entry::IdRabattTraeger); }
  Spalte Skonto() const { return (*this)(L"SKONTOFAEHIG", &Entry::SkontoFaehig); }
  Spalte Rabatt() const { return (*this)(L"KUNDENRABATTFAEHIG", &Entry::KdRabFaehig); }
  // Unlike the GetNettoSumme of a list by VAT key, this does not look at Doppel.
  Y_Currency Summe(auto betrag) const {  // of the column as it stands: what is taxed twice is in it twice
    Y_Currency summe;
    for (const Entry& entry : liste) summe += entry.*betrag;
    return summe;
  }
};
}  // namespace

// ---- The sections

Y_SummenLoggerImpBase::Y_SummenLoggerImpBase(const IBeleg* beleg) {
  // The document decides on currency, region and language, so that its sums are formatted as in
  // the document itself.
  if (beleg) {
    InitWaehrung(&beleg->GetMandantenWaehrung());
    InitFormatServer(beleg->GetMandantenRegschema(), beleg->GetMandantenIsoSprachCode());
    return;
  }
  const IMandant* mandant = YGetMandantenServer().GetMandant();
  const IRegionalschema* region = mandant ? mandant->GetRegionalschema() : nullptr;
  // Region, currency and language are all needed below. If one is missing, neither Init call is
  // made, and the protocol is still created.
  if (!region || !region->GetStdWaehrung() || !region->GetSprache()) return;
  InitWaehrung(region->GetStdWaehrung());
  InitFormatServer(region, region->GetSprache()->GetIsoCode());
}

void Y_SummenLoggerImpBase::LogNettoSummen(const Y_LStringW& titel, const Y_NettoSummenListe& summen) {
  const Spalten<Y_NettoSummenListe> s{summen};
  // The first braces hold the columns in their order from left to right, the second the totals.
  // The number of rows is taken from the first column, so there must be at least one.
  Write(titel, {{s.Netto(), s.Mwst(), s.Mwst2(), s.Gruppe(), s.Skonto(), s.Rabatt()},
                {{s_gesamt, summen.GetNettoSumme()},
                 {L"SKONTOFAEHIG", summen.GetSkontoFaehigeNettoSumme()},
                 {L"VKARTIKEL_RABATTIERBAR", summen.GetRabattFaehigeNettoSumme()}}});
}

void Y_SummenLoggerImpBase::LogSummenJeMwst(const Y_LStringW& titel, const Y_SummenJeMwstListe& summen) {
  using E = Y_SummeJeMwstEntry;
  const Spalten<Y_SummenJeMwstListe> s{summen};
  // The totals add the columns as they are shown. With 100 net and 119 gross under the first key,
  // and 100 and 105 under a second one, the gross total here is 224, while GetBruttoSumme of the
  // list gives 100 + 24 = 124.
  Write(titel,
        {{s(L"DOPPELBESTEUERUNG", &E::Doppel), s.Netto(), s.Satz(L"MWSTKEY", YGetMWSTKeySystemServer(), &E::MwstId),
          s(L"MWST_PROZENT", &E::MwstPrz), s(L"SUMME_BRUTTO", &E::BruttoSumme),
          s(L"SUMME_SK_NETTO", &E::SkontofaehigeNettoSumme), s(L"SUMME_SK_BRUTTO", &E::SkontofaehigeBruttoSumme),
          s(L"SUMME_DIENST_NETTO", &E::DienstleistungsAnteilNettoSumme),
          s(L"SUMME_DIENST_BRUTTO", &E::DienstleistungsAnteilBruttoSumme)},
         {{L"BRUTTOBETRAG", s.Summe(&E::BruttoSumme)},
          {L"SKONTOFAEHIGERBRUTTOBETRAG", s.Summe(&E::SkontofaehigeBruttoSumme)},
          {L"DIENSTLEISTUNGSANTEIL", s.Summe(&E::DienstleistungsAnteilBruttoSumme)}}});
}

void Y_SummenLoggerImpBase::LogUmsatzSummen(const Y_LStringW& titel, const Y_AtUmsatzAnalyseArt& art,
                                            const Y_UmsatzSummenListe& summen) {
  const Spalten<Y_UmsatzSummenListe> s{summen};
  // What an id in the second column refers to depends on art, so the same art must be given that
  // the list was added up by.
  Write(titel, {{s.Netto(), s.Traeger(L"UMSATZTRAEGER", art), s.Mwst(), s.Mwst2(), s.Skonto(), s.Rabatt(), s.Gruppe()},
                {{s_gesamt, summen.GetNettoSumme()}}});
}

void Y_SummenLoggerImpBase::LogVertreterSummen(const Y_LStringW& titel, const Y_VertreterSummenListe& summen) {
  using E = Y_VertreterSummenListEntry;
  const Spalten<Y_VertreterSummenListe> s{summen};
  // The commission group uses the lookup by art as well, with the art fixed, since these entries
  // keep the group in IdUmsatzTraeger.
  Write(titel,
        {{s.Netto(), s(L"LUMO_SUMME_UNRABATTIERT", &E::NettoSummeUnrabattiert),
          s(L"SKONTOBEREINIGTER_UMSATZ", &E::NettoSummeSkontoBereinigt), s(L"DECKUNGSBEITRAG", &E::DeckungsBeitrag),
          s(L"GEWINN", &E::Gewinn), s.Traeger(L"PROVISIONSGRUPPE", Y_AtUmsatzAnalyseArt::JeFibuVertreterProviGruppe()),
          s.Mwst(), s.Mwst2(), s.Skonto(), s.Rabatt()},
         {{s_gesamt, summen.GetNettoSumme()}}});
}

void Y_SummenLoggerImpBase::LogFibuSummen(const Y_LStringW& titel, const Y_FibuSummenListe& summen) {
  using E = Y_FibuSummenListEntry;
  const Spalten<Y_FibuSummenListe> s{summen};
  Write(titel, {{s.Netto(), s.Satz(L"ERLOESKONTO", YGetErloesKontenServer(), &E::IdErloesKonto),
                 s.Satz(L"FIBUKOSTENSTELLE", YGetFIBUKostenStelleServer(), &E::IdKostenStelle), s.Mwst(), s.Mwst2(),
                 s.Skonto(), s.Rabatt(), s.Gruppe()},
                {{s_gesamt, summen.GetNettoSumme()}}});
}

// The id alone does not tell which master data it belongs to; art does. For an art not named here
// the result is null, which the column shows as a dash.
X_String Y_SummenLoggerImpBase::GetUmsatzTraegerKurzBez(const Y_AtUmsatzAnalyseArt& art, const Y_ID& kid) {
  if (art.IsJeErloesKonto() || art.IsJeBelegErloesKonto()) return Y_LumoHelper::GetErloeskontoKurzBez(kid);
  if (art.IsJeFibuKostenstelle() || art.IsJeBelegFibuKostenstelle())
    return Y_LumoHelper::GetFibuKostenStelleKurzBez(kid);
  if (art.IsJeWarengruppe()) return Y_LumoHelper::GetWarenGruppeKurzBez(kid);
  return art.IsJeFibuVertreterProviGruppe() ? Y_LumoHelper::GetProvisionsGruppeKurzBez(kid) : X_String();
}

// Columns carry keys until here, so Write can still compare them; only the heading gets the text.
Y_String_Array Y_SummenLoggerImpBase::Abschnitt::GetKopf() const {
  Y_String_Array texte;
  for (const Spalte& spalte : Spalten) texte.push_back(YTextOf(spalte.Key));
  return texte;
}

// ---- As a page

Y_SummenLoggerReportImp::Y_SummenLoggerReportImp(const IBeleg* beleg) : Y_SummenLoggerImpBase(beleg) {
  WriteHeading(Heading1, L"Protokoll");
}

void Y_SummenLoggerReportImp::WriteHeading(Y_ReportEntry::AT_Format format, const Y_LStringW& text) {
  m_report.AddElement(format, text);
  m_report.AddNewLine();
}

void Y_SummenLoggerReportImp::WriteCell(const Wert& wert) {
  const auto write = [&](Y_ReportEntry::AT_Align align, const Y_LStringW& text) {
    m_report.AddElement(Cell, text).SetAlign(align);
  };
  // The last branch takes the text without a test. A further type in Wert needs a branch above it,
  // or std::get throws.
  if (const auto* betrag = std::get_if<Y_Currency>(&wert))
    write(Y_ReportEntry::Right, GetValueFormattedAsPreis(*betrag));
  else if (const auto* satz = std::get_if<Y_Prozent>(&wert))
    write(Y_ReportEntry::Right, GetValueFormattedAsProzent(satz->GetValue(), 2));
  else if (const auto* ja = std::get_if<bool>(&wert))
    write(Y_ReportEntry::Default, *ja ? Y_LStringW(L"X") : Y_LStringW(L" "));
  else write(Y_ReportEntry::Default, std::get<Y_LStringW>(wert));
}

void Y_SummenLoggerReportImp::Write(const Y_LStringW& titel, Abschnitt abschnitt) {
  WriteHeading(Heading2, titel);
  m_report.AddFormat(Table, true);
  m_report.AddTableHeadRow(abschnitt.GetKopf());
  // An empty list gives a table with its head row alone, followed by the totals.
  for (std::size_t zeile = 0; zeile < abschnitt.GetAnzahlZeilen(); ++zeile) {
    m_report.AddFormat(Row, true);
    for (const Spalte& spalte : abschnitt.Spalten) WriteCell(spalte.Werte[zeile]);
  }
  m_report.AddFormat(Table, false);
  m_report.AddNewLine();
  for (const auto& [key, summe] : abschnitt.Summen) {
    m_report.AddString(YTextOf(key) + L": " + GetValueFormattedAsPreis(summe));
    m_report.AddNewLine();
  }
  m_report.AddNewLine();
}

// The amount goes through WriteCell like those of the lists, and so is formatted as a price and
// aligned to the right.
void Y_SummenLoggerReportImp::LogBetrag(const Y_LStringW& text, const Y_Currency& betrag) {
  m_report.AddNewLine();
  m_report.AddFormat(Table, true);
  m_report.AddFormat(Row, true);
  WriteCell(text);
  WriteCell(betrag);
  m_report.AddFormat(Table, false);
  m_report.AddNewLine();
}

void Y_SummenLoggerReportImp::Close(const Y_LStringW& name) {
  const Y_FileName ordner(YGetSettings().GetSystemSetting().GetProtokollDir(), true);
  Y_FileName datei = ordner;
  datei.ChangeName(name);
  datei.ChangeExtension(L".htm");
  // The file is tried only if the folder is there or could be made. Either failure is reported
  // once, from the same error object.
  if (!Y_FS_Session::MakeDirIfNotExist(ordner, GetError()) ||
      !Y_HTMLReportFormater().ToFile(m_report, datei, GetError()))
    YReportError(GetError());
  // Emptied after a failure, too, so sections logged later do not repeat these.
  m_report.RemoveAll();
}

// ---- As a workbook

Y_SummenLoggerExcelImp::Y_SummenLoggerExcelImp(const IBeleg* beleg) : Y_SummenLoggerImpBase(beleg) {
  // Only a connection moves the row off 0. After a failure, which is reported here, the other
  // methods return at once.
  if (m_tabelle.Connect(L"Protokoll", GetError())) m_zeile = 1;
  else YReportError(GetError());
}

// Writes into the current row, which the callers move on. Amounts and rates go in as values with a
// format beside them, not as finished text as on the page. Errors stay in GetError until Close.
void Y_SummenLoggerExcelImp::WriteCell(int spalte, const Wert& wert) {
  const auto write = [&](const Y_DataValue& inhalt) { m_tabelle.SetValue(GetError(), m_zeile, spalte, inhalt); };
  const auto writeAs = [&](const Y_DataValue& inhalt, const Y_FormatBase& format) {
    m_tabelle.SetValue(GetError(), m_zeile, spalte, inhalt, &format);
  };
  if (const auto* betrag = std::get_if<Y_Currency>(&wert)) writeAs(X_Currency(*betrag), CreateCurrencyFormat());
  else if (const auto* satz = std::get_if<Y_Prozent>(&wert)) writeAs(X_Double(satz->GetValue()), CreateNumberFormat(2));
  else if (const auto* ja = std::get_if<bool>(&wert)) write(X_Bool(*ja));
  else write(X_String(std::get<Y_LStringW>(wert)));
}

// Starting at row 1 with two entries, the title is in row 1, the head in row 3, the entries in
// rows 4 and 5, and the next block begins at row 7.
void Y_SummenLoggerExcelImp::Write(const Y_LStringW& titel, Abschnitt abschnitt) {
  if (!m_zeile) return;
  // Has to come before the head and the cells are written, as both number the columns that are
  // left. The section is a copy, so the caller's is not changed.
  std::erase_if(abschnitt.Spalten, [](const Spalte& spalte) { return spalte.Key == s_warenGruppe; });
  WriteCell(1, titel);
  m_zeile += 2;
  m_tabelle.SetRow(GetError(), m_zeile, abschnitt.GetKopf());
  for (std::size_t zeile = 0; zeile < abschnitt.GetAnzahlZeilen(); ++zeile) {
    ++m_zeile;
    for (int nummer = 0; const Spalte& spalte : abschnitt.Spalten) WriteCell(++nummer, spalte.Werte[zeile]);
  }
  m_zeile += 2;
}

void Y_SummenLoggerExcelImp::LogBetrag(const Y_LStringW& text, const Y_Currency& betrag) {
  if (!m_zeile) return;
  // From row 7 the text and the amount go into row 9, and the next block begins at row 11.
  m_zeile += 2;
  WriteCell(1, text);
  WriteCell(2, betrag);
  m_zeile += 2;
}

void Y_SummenLoggerExcelImp::Close(const Y_LStringW&) {
  // Setting the row to 0 ends the writing: a second Close and later Log calls do nothing. If there
  // was no connection, the constructor has reported it already.
  if (!std::exchange(m_zeile, 0)) return;
  YReportError(GetError());  // of cells that could not be written
  m_tabelle.Disconnect();
}
