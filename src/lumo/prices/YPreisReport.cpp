/*
 * Writes the make-up of a price as rows of label and value into a report table. A static list of
 * groups fixes the order, the wording and the kinds of report that show a component;
 * WriteKomponenten walks it and keeps what matches both the kind and the level of the price. A
 * group has a heading, then the total, the article's part and the parts of the scopes handed in.
 * Discount and rent percentages are put in at their groups.
 */
#include "lumo/prices/YPreisReport.h"

#include "platform/core/YMakeString.h"
#include "platform/core/YReport.h"
#include "platform/screen/YResource.h"

struct Y_PreisReport::Gruppe {
  Y_LStringW titel;
  Y_PreisKomponente komponente;
  bool alsAnteil;  // "Anteil gesamt" in place of "gesamt"
  int arten;       // of the reports that show it
};

// The report is held by reference and must outlive this object, whose destructor still switches
// the table format off in it.
Y_PreisReport::Y_PreisReport(Y_Report& report) : m_report(report) {
  report.AddFormat(Y_ReportEntry::Table, true);
  report.AddTableHeadRow({YTextOf(L"LUMO_PREISANTEIL"), YTextOf(L"LUMO_BETRAG")});
}
Y_PreisReport::~Y_PreisReport() { m_report.AddFormat(Y_ReportEntry::Table, false); }

void Y_PreisReport::WriteText(const Y_LStringW& label, const Y_LStringW& text) {
  Y_PosTabEntryPreis::WriteRowToReport(m_report, label, text);
}

void Y_PreisReport::WriteEinzelUndGesamtPreis(const Y_PreisAufbau& preis) {
  Write(L"Einzelpreis", preis.GetEinzelPreis());
  WriteText(L"Stückzahl", MakeString(preis.GetStueck()));
  Write(L"Gesamtpreis", preis.GetGesamtPreis());
}

void Y_PreisReport::WriteArtikel(const Y_PreisAufbau& preis, Art art) {
  Write(L"Artikel Stückpreis", preis.GetArtikelStueckPreis());
  WriteEinzelUndGesamtPreis(preis);
  // No scopes are handed in, so a group shows just the total and the article's part.
  WriteKomponenten(preis, art, {});
}

void Y_PreisReport::WriteKomponenten(const Y_PreisAufbau& preis, Art art, Anteile anteile) {
  using K = Y_PreisKomponente;
  constexpr int alle = FolgeZubehoer | Extension | Zubehoer | Position, mitAnteilen = Zubehoer | Position;
  // clang-format off
#define BETRAG(Name, arten) {L"" #Name, K::Name, false, arten},
// The label is the component's name in the code, so renaming one in the enumeration changes the
// printed text.
#define ANTEIL(Name, arten) {L"" #Name, K::Name, true, arten},
// M is pasted in front of the names before ANTEIL makes labels of them: empty it gives
// FertigungsKosten, with Montage it gives MontageFertigungsKosten.
#define KOSTENKETTE(M) \
    ANTEIL(M##FormelKorrektur, alle)        ANTEIL(M##VerkaufsPreis, alle)        ANTEIL(M##VerkaufsZuschlag, alle) \
    ANTEIL(M##VerkaufsKosten, mitAnteilen)  ANTEIL(M##SelbstKostenZuschlag, alle) ANTEIL(M##SelbstKosten, alle)     \
    ANTEIL(M##HerstellKostenZuschlag, alle) ANTEIL(M##HerstellKosten, alle)       ANTEIL(M##FertigungsKosten, alle) \
    ANTEIL(M##FertigungsGMKosten, alle)     ANTEIL(M##LohnKosten, alle)           ANTEIL(M##MaterialKosten, alle)   \
    ANTEIL(M##MaterialGMKosten, alle)       ANTEIL(M##MaterialPreis, alle)
// One macro per component, because the list of material groups is run through four times: first
// MaterialPreis of all groups, then MaterialGMKosten, then the same two for Montage.
#define PREIS(G)         ANTEIL(G##MaterialPreis, alle)
#define GMK(G)           ANTEIL(G##MaterialGMKosten, alle)
#define MONTAGE_PREIS(G) ANTEIL(G##MontageMaterialPreis, alle)
#define MONTAGE_GMK(G)   ANTEIL(G##MontageMaterialGMKosten, alle)
  // The order here is the order of the rows. MontageRabatt and the two after it stand twice, since
  // Zubehoer shows them before Gewinn and Position after KundenRabattFaehig; their masks do not
  // overlap, so one kind shows them once.
  static const Gruppe gruppen[] = {
      BETRAG(Rabatt, alle) BETRAG(GrundPreis, mitAnteilen) BETRAG(Korrektur, alle)
      BETRAG(MontageRabatt, Zubehoer) BETRAG(MontageGrundPreis, Zubehoer) BETRAG(MontageKorrektur, Zubehoer)
      BETRAG(MietPreis, alle & ~Zubehoer) BETRAG(Gewinn, alle)
      {L"Deckungsbeitrag", K::DeckungsBeitrag, false, alle},
      {L"Skontofähiger Anteil", K::SkontoFaehig, false, alle},
      {L"Kundenrabattfähiger Anteil", K::KundenRabattFaehig, false, alle},
      BETRAG(MontageRabatt, Position) BETRAG(MontageGrundPreis, Position) BETRAG(MontageKorrektur, Position)
      KOSTENKETTE()
      {L"Einkaufspreis", K::EinkaufsPreis, false, alle},
      {L"UrEinkaufspreis", K::UrEinkaufsPreis, false, alle},
      {L"Listenpreis", K::ListenPreis, false, mitAnteilen},
      KOSTENKETTE(Montage)
      {L"MontageEinkaufspreis", K::MontageEinkaufsPreis, false, alle},
      {L"UrMontageEinkaufspreis", K::MontageUrEinkaufsPreis, false, FolgeZubehoer},  // worded the other way round
      {L"MontageUrEinkaufspreis", K::MontageUrEinkaufsPreis, false, alle & ~FolgeZubehoer},
      Y_MATERIALGRUPPEN(PREIS) Y_MATERIALGRUPPEN(GMK) Y_MATERIALGRUPPEN(MONTAGE_PREIS) Y_MATERIALGRUPPEN(MONTAGE_GMK)
      BETRAG(Materialwert, alle) BETRAG(MontageMaterialwert, alle)
  };
  // clang-format on
  for (const Gruppe& gruppe : gruppen) {
    // Both masks have to match. Gewinn has bit 1 and the MaterialPreis of a group bit 4, so level
    // 3 shows the first and leaves out the second.
    if (!(gruppe.arten & art) || !(preis.GetLevel() & YGetLevelBit(gruppe.komponente))) continue;
    // The rent percentages have a heading of their own and go before that of the amounts; the
    // discount percentages follow below the heading of Rabatt.
    if (gruppe.komponente == K::MietPreis) WriteMietProzente(preis, anteile);
    WriteText(gruppe.titel, {});
    if (gruppe.komponente == K::Rabatt && art == Position) WriteRabattProzente(preis, anteile);
    WriteBetraege(preis, gruppe, anteile);
  }
}

void Y_PreisReport::WriteBetraege(const Y_PreisAufbau& preis, const Gruppe& gruppe, Anteile anteile) {
  // FertigungsKosten gives "FertigungsKosten Anteil gesamt" and "FertigungsKosten Anteil Artikel",
  // while the rows of the scopes use the bare title without "Anteil".
  const Y_LStringW stamm = gruppe.alsAnteil ? gruppe.titel + L" Anteil" : gruppe.titel;
  Write(stamm + L" gesamt", preis.GetGp(gruppe.komponente));
  Write(stamm + L" Artikel", preis.GetGpAnteilArtikel(gruppe.komponente));
  // True for Materialwert and MontageMaterialwert, whose rows are left out for scopes with
  // mitMaterialwert off.
  const bool istMaterialwert = YGetLevelBit(gruppe.komponente) == Y_PosTabEntryPreis::OptionMatWerte();
  // A scope holds amounts for one piece, while GetGp gives the total, hence the factor below: 5.00
  // with 3 pieces is written as 15.00.
  for (const auto& [label, anteil, mitMaterialwert] : anteile)
    if (mitMaterialwert || !istMaterialwert)
      Write(gruppe.titel + L" " + label,
            Y_Preis(anteil.Get(gruppe.komponente), preis.GetWaehrung()) * preis.GetStueck());
}

void Y_PreisReport::WriteRabattProzente(const Y_PreisAufbau& preis, Anteile anteile) {
  const auto zeile = [&](const Y_LStringW& label, double satz) {
    WriteText(L"Rabattprozent " + label, MakeString(satz, 2));
  };
  zeile(L"gesamt", preis.GetRabattProzent());
  zeile(L"Artikel", preis.GetRabattProzentArtikel());
  for (const Anteil& anteil : anteile) zeile(anteil.label, anteil.anteil.GetRabattProzent().ToDouble());
}

void Y_PreisReport::WriteMietProzente(const Y_PreisAufbau& preis, Anteile anteile) {
  const auto zeile = [&](const Y_LStringW& label, const X_Double& satz) {
    // Null is written as "nein", which keeps a price without a rent percentage apart from one with
    // a rate of 0.00.
    WriteText(L"MietProzent " + label, satz.IsNull() ? Y_LStringW(L"nein") : MakeString(satz.ToDouble(), 2));
  };
  WriteText(L"MietProzent", {});
  zeile(L"gesamt", preis.GetMietProzent());
  zeile(L"Artikel", preis.GetMietProzentArtikel());
  for (const Anteil& anteil : anteile) zeile(anteil.label, anteil.anteil.GetMietProzent());
}
