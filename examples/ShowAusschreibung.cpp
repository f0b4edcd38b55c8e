// A school asks for bids on its windows. The tender is read, priced, stored, and answered with a GAEB file.
#include <fstream>

#include "Buero.h"
#include "Dateien.h"
#include "Print.h"
#include "Show.h"
#include "host/Gebot.h"
#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLeistungsVerzeichnisImportManager.h"
#include "lumo/boq/YLvFolgePosAnlageManager.h"
#include "lumo/boq/YLvTab.h"
#include "lumo/boq/YLvTabEntry.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/gaeb/YBelegGaebX84PreviewReporter.h"
#include "lumo/gaeb/YGaebX83ImportSettings.h"
#include "lumo/gaeb/YGaebX84ExportManager.h"
#include "lumo/gaeb/YGaebX84ExportSettings.h"
#include "lumo/postab/YPosTab.h"
#include "platform/core/YFormatServer.h"
#include "platform/core/YStepLog.h"

namespace {
// A tender in GAEB's X83 form with one section, T1, that holds two ordinary items, P10 and P20,
// and a markup item, P30. The functions below find entries by these IDs, so an ID changed here has
// to change there too. The empty ComplBody in P10 is the gap the bidder must fill in.
constexpr std::string_view s_ausschreibung = R"(<?xml version="1.0" encoding="UTF-8"?>
<GAEB xmlns="http://www.gaeb.de/GAEB_DA_XML/DA83/3.3">
  <GAEBInfo><Version>3.3</Version><VersDate>2021-05</VersDate><Date>2024-03-05</Date></GAEBInfo>
  <PrjInfo><NamePrj>24-017</NamePrj><LblPrj>Grundschule am Park</LblPrj></PrjInfo>
  <Award><DP>83</DP><BoQ ID="LV">
    <BoQInfo><Name>Los 3</Name><LblBoQ>Fenster</LblBoQ><OutlCompl>AllTxt</OutlCompl>
      <BoQBkdn><Type>BoQLevel</Type><Length>2</Length><Num>Yes</Num></BoQBkdn>
      <BoQBkdn><Type>Item</Type><Length>4</Length><Num>Yes</Num></BoQBkdn>
    </BoQInfo>
    <BoQBody><BoQCtgy ID="T1" RNoPart="01"><LblTx><p><span>Klassenräume</span></p></LblTx><BoQBody><Itemlist>
      <Item ID="P10" RNoPart="0010"><Qty>12</Qty><QU>St</QU><Description><CompleteText>
        <DetailTxt><Text><p><span>Dreh-Kipp, 1200 x 1400 mm, dreifach verglast.</span></p></Text>
          <TextComplement MarkLbl="31" Kind="Bidder"><ComplCaption><span>Profil:</span></ComplCaption><ComplBody/>
          </TextComplement></DetailTxt>
        <OutlineText><OutlTxt><TextOutlTxt><span>Fenster, einflügelig</span></TextOutlTxt></OutlTxt></OutlineText>
      </CompleteText></Description></Item>
      <Item ID="P20" RNoPart="0020"><Qty>62.4</Qty><QU>m</QU><Description>
        <OutlineText><OutlTxt><TextOutlTxt><span>Anschlussfugen abdichten</span></TextOutlTxt></OutlTxt></OutlineText>
      </Description></Item>
      <MarkupItem ID="P30" RNoPart="0030"><MarkupType>AllInCat</MarkupType><Description>
        <OutlineText><OutlTxt><TextOutlTxt><span>Zuschlag für die Ferien</span></TextOutlTxt></OutlTxt></OutlineText>
      </Description></MarkupItem>
    </Itemlist></BoQBody></BoQCtgy></BoQBody>
  </BoQ></Award>
</GAEB>
)";

// The surcharge is set and the totals are printed in this one view, so the two can be compared.
constexpr Y_LumoAnsicht s_mandant = Y_LumoAnsicht::Mandant();

// The tender's document ends up owned by vorgang. The caller gets a plain reference, good for as
// long as vorgang keeps the document.
Y_LeistungsVerzeichnis& Importiere(Y_VkVorgang& vorgang, const std::filesystem::path& file) {
  Y_GaebX83ImportSettings settings;
  settings.SetDatei(Datei(file));
  settings.SetBelegNummer(Y_LStringW(L"LV-1"));
  Y_LeistungsVerzeichnisImportManager import(&vorgang, nullptr, nullptr);
  std::unique_ptr<IBeleg> beleg;
  Verlange(import.DoWork(beleg, settings), "Ausschreibung lesen", import.GetError());
  // Taken before the move below, which leaves beleg empty. The cast to a reference throws
  // std::bad_cast if the importer delivers some other kind of document.
  auto& lv = dynamic_cast<Y_LeistungsVerzeichnis&>(*beleg);
  Verlange(vorgang.InsertBeleg(std::move(beleg), true), "Leistungsverzeichnis einfügen");
  return lv;
}

// The window as the house builds it, an article from the catalogue, or one of its own
std::unique_ptr<IPositionEntry> CreateAntwort(const Buero& buero, ILvTabEntry& entry, Y_PosTab* posTab) {
  // The pattern for P10 is the first line of a quote that already exists, so ShowZehnFenster has
  // to run before this.
  const IPositionEntry* const fenster = buero.GetBeleg(Y_AtVKBelegArt::Angebot()).GetPositionsDaten()->pFirst();
  Y_LvFolgePosAnlageManager anlage(&entry, buero.GetVorgang().GetWorkSpace());
  Y_ErrorLog log;
  Y_Error error;
  bool abbruch = false;
  // P10 becomes a copy of the window, P20 becomes Abdichtung, and every other ID falls through to
  // Sonderteil. A further item in the tender would therefore be answered as a special part until
  // it gets a case here.
  auto antwort =
      entry.GetGaebId() == L"P10"
          ? anlage.CreatePositionsKopie(posTab, fenster, log)
          : anlage.CreateArtikel(posTab, entry.GetGaebId() == L"P20" ? Artikel::Abdichtung : Artikel::Sonderteil, log,
                                 abbruch);
  Verlange(YEndStep(antwort != nullptr, log, error), "Position anlegen", error);
  return antwort;
}

// The windows and their joints cost what they are calculated at, and 5 % for the risk.
void Bepreise(const Buero& buero, Y_LeistungsVerzeichnis& lv) {
  const Y_LvTab& table = *lv.GetLeistungsVerzeichnisDaten();
  Y_PosTab* const posTab = buero.GetBeleg(Y_AtVKBelegArt::Angebot()).GetPositionsDaten();  // it gets no new line
  Y_LvPreisKalkSettings formeln;
  // Init(1) comes before SetAt(0), which fills the one formula there is. An EP of 100 leaves it as
  // 105.
  formeln.Init(1);
  formeln.SetAt(0, L"EP*1.05");
  for (const Y_LStringW& gaebId : Y_String_Array{L"P10", L"P20"}) {
    // The loop relies on both IDs being in s_ausschreibung. P30 is left out because it takes a
    // percentage further down and no calculated position.
    ILvTabEntry& entry = *table.pFindGaebKey(gaebId);
    Y_Error error;
    // The position exists only for its calculation: the temporary unique_ptr keeps it alive until
    // this statement ends and then deletes it. BieteAn creates its positions anew.
    Verlange(Gebot::Bepreise(entry, *CreateAntwort(buero, entry, posTab), formeln, error), "Preis berechnen", error);
  }
  // Fills the gap captioned "Profil:". P10 has just this one TextComplement, so front() is the
  // right one; P20 has none, and front() must not be called on its list.
  table.pFindGaebKey(L"P10")->GetTextErgaenzungen().front().SetText(L"Kunststoff, 82 mm");
  bool changed = false;
  // A negative discount is a surcharge, so -5 adds 5 percent. AktualisiereAlles comes last, when
  // the prices of P10 and P20 and the percentage are all in place, and it runs only if the
  // percentage was accepted.
  Verlange(table.pFindGaebKey(L"P30")->GetArtikelPreis().ChangeRabattProzentTo(s_mandant, -5, changed) &&
               lv.AktualisiereAlles(),
           "Zuschlag eintragen");
}

void Antworte(Y_LeistungsVerzeichnis& lv, const std::filesystem::path& folder) {
  Y_GaebX84ExportSettings settings;
  // Only the folder is given; the export manager picks the name of the file itself.
  settings.SetDestDirectory(Verzeichnis(folder));
  Y_GaebX84ExportManager angebot(nullptr, nullptr);
  Verlange(angebot.DoWork(&lv, settings), "Angebot schreiben", angebot.GetError());

  Y_BelegGaebX84PreviewReporter vorschau;
  Y_Report report;
  // The page is written only if the report could be built. ToFile reports into the error of
  // vorschau, so one GetError covers both steps.
  Verlange(vorschau.DoWork(&lv, report) &&
               Y_HTMLReportFormater().ToFile(report, Datei(folder / "LV-1.html"), vorschau.GetError()),
           "Vorschau schreiben", vorschau.GetError());
}

// The school takes the bid: what was offered becomes a quote of its own, with the windows as the house builds them.
Y_Angebot& BieteAn(Buero& buero, Y_LeistungsVerzeichnis& lv) {
  auto& angebot = buero.Neu<Y_Angebot>(L"AN-1002");
  Y_PosTab* const posTab = angebot.GetPositionsDaten();
  std::vector<Gebot::Antwort> antworten;
  // The positions are created and paired with their entries first, then handed over in one call
  // after the loop. Entries that cannot become a position are skipped, so antworten may be shorter
  // than the table.
  for (ILvTabEntry* const entry : *lv.GetLeistungsVerzeichnisDaten()) {
    if (!entry->SupportsPosUebernahme()) continue;  // a section
    antworten.push_back({entry, CreateAntwort(buero, *entry, posTab)});
  }
  Y_BelegListe geaendert;
  Verlange(Gebot::Uebergib(antworten, geaendert), "Positionen anbieten");
  // Comes after the handover, when the quote has its positions, and takes the discounts from the
  // tender's document.
  Verlange(angebot.UebernehmeZuAbschlagAusVorgBeleg(&lv), "Rabatte übernehmen");
  buero.Speichere();
  return angebot;
}
}  // namespace

void ShowAusschreibung(Buero& buero, const std::filesystem::path& folder) {
  // The stream is a temporary: it is closed at the end of this statement, so the file is complete
  // before Importiere opens it.
  std::ofstream(folder / "LV-1.X83") << s_ausschreibung;
  Y_LeistungsVerzeichnis& lv = Importiere(buero.GetVorgang(), folder / "LV-1.X83");
  Bepreise(buero, lv);
  // The prices are stored before the answer goes out, so the database already holds what the
  // school will read.
  buero.Speichere();
  Antworte(lv, folder);

  Title(L"Ausschreibung " + lv.GetProjektDesc());
  const Y_CurrencyFormat format = lv.GetMandantenWaehrung().CreateFormat();
  // This runs over the sections as well as the items, so the amounts shown are not a column to add
  // up.
  for (const ILvTabEntry* entry : *lv.GetLeistungsVerzeichnisDaten())
    Row(entry->GetKurzBez(), format.ToString(entry->GetGesamtPreis(s_mandant)));
  // Both names are typed in by hand. The second is the one Antworte passes to ToFile; the first
  // has to match what the export manager writes.
  Row(L"Angebot und Vorschau", L"LV-1.X84, LV-1.html");
  PrintBeleg(BieteAn(buero, lv));
}
