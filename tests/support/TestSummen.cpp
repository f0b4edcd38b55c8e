/*
 * Builds a quote step by step and turns its totals table into short texts that a test can compare.
 * Positions are added first and changed afterwards, so the table is told of the change and the
 * document recalculated. Totals lines are filled completely before Setze hands them to the table,
 * which the template Add in the header takes care of. Each step that can fail goes through
 * Verlange with a few words on what was being done. All methods work on the quote that beleg
 * points to at that moment.
 */
#include "support/TestSummen.h"

#include "../../examples/host/Artikel.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/subentries/YFreeZubehoerEntry.h"
#include "platform/appfw/YViewContainer.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"

std::string Text(Y_Currency betrag) { return betrag.ToString(L'.', 2).ToUtf8(); }

// Cuts off the two characters of the prefix and everything from the last "Entry": in
// "Y_KundenRabattEntry" that stands at 14, so 12 characters remain. A name without it keeps all
// that follows the prefix, since npos - 2 still lies beyond its end.
std::string Art(const ISumTabEntry& zeile) {
  const std::string name = zeile.ClassName().ToUtf8();
  return name.substr(2, name.rfind("Entry") - 2);
}

TestSummen::TestSummen(const Y_ID& regionalschemaDesKunden) : TestVorgang(regionalschemaDesKunden) { BeginneAngebot(); }

// Positions and lines added before stay with the previous quote; beleg points to the new one from
// here on.
void TestSummen::BeginneAngebot() {
  beleg = &Neu(L"Y_Angebot");
  Verlange(beleg->ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::QuendKundenRabatt(), nullptr),
           "kind of discount");
}

void TestSummen::SetMwst(const Y_AtMWSTBerechnungsArt& art, bool doppel) {
  // Works on a copy of the present settings, so those not named here are handed back unchanged.
  Y_MwstSettings settings = beleg->GetMwstSettings();
  settings.SetMwstBerechnungsArt(art);
  settings.SetDoppelBerechnung(doppel);
  settings.SetParagraph13MWSTKeyID(Mwst19);
  Verlange(beleg->ChangeMwstSettingsTo(settings, nullptr), "VAT settings");
}

IPositionEntry& TestSummen::Add(const Posten& posten) {
  IPositionEntry& position = AddPosition(*beleg, posten.Stueck, posten.Preis, posten.Mwst);
  position.SetMwst2(Mwst7);
  position.SetWarenGruppe(posten.Gruppe);
  position.SetDienstleistung(posten.Montage);
  position.SetKundenRabattFaehig(!posten.Montage);
  position.SetSkontoFaehig(!posten.Montage);
  // A discount of 0 leaves the article price untouched. The call demands changed, but nobody reads
  // it.
  if (bool changed = false; posten.Rabatt != 0)
    Verlange(position.GetDaten().m_artikelPreis.ChangeRabattProzentExternTo(Mandant, posten.Rabatt, changed),
             "discount");
  // The position was changed through its reference after it had been added, so the table needs
  // UpdateAt before the document is recalculated. GetLastPos finds it only because it was the last
  // one added.
  Verlange(Positionen().UpdateAt(Positionen().GetLastPos(), &position) && beleg->AktualisiereAlles(),
           "changing a position");
  return position;
}

// The position takes ownership, and the returned reference stays good because the object itself
// does not move. Unlike Add, this does not recalculate the document.
IZubehoerEntry& TestSummen::AddZubehoer(IPositionEntry& position, double preis) {
  auto neu = std::make_unique<Y_FreeZubehoerEntry>(Y_KidFactory::GetNewKid(), &position);
  IZubehoerEntry& zubehoer = *neu;
  Y_ErrorLog log;
  bool changed = false;
  Verlange(zubehoer.SetPosTabEntryData(*Artikel::CreateDaten(Artikel::Sonderteil), log) &&
               zubehoer.GetDaten().m_artikelPreis.ChangeVerkaufsPreisTo(Mandant, Betrag(preis), changed) &&
               position.AppendZubehoer(std::move(neu)),
           "an accessory");
  zubehoer.SetPreisDarstellung(Y_AtZubehoerPreisDarst::EinzelPreis().Get());
  return zubehoer;
}

void TestSummen::Setze(std::unique_ptr<ISumTabEntry> zeile) {
  // Retention lines have an append method of their own; other kinds go through AppendEntry.
  const bool einbehalt = zeile->IsGewaehrleistungsEinbEntry();
  Verlange(einbehalt ? Summen().AppendGewaehrleistungsEinbehaltEntry(std::move(zeile))
                     : Summen().AppendEntry(std::move(zeile)),
           "placing a line");
}

// Staffel({{1000, 2}, {5000, 3}}) gives 2 per cent from 1000 and 3 per cent from 5000. Steps are
// added in the order given, without sorting.
Y_StaffelRabatt TestSummen::Staffel(std::initializer_list<std::pair<double, double>> abBetragUndProzent) {
  Y_StaffelRabatt staffel;
  for (const auto& [ab, satz] : abBetragUndProzent) {
    Y_RabattStufe stufe;
    stufe.SetAbBetrag(Betrag(ab));
    stufe.SetProzent(satz);
    staffel.AddStufe(stufe);
  }
  return staffel;
}

Y_WarenGruppenRabattEntry& TestSummen::AddGruppenRabatt(double satz, const std::vector<Y_ID>& gruppen) {
  return Add<Y_WarenGruppenRabattEntry>([&](auto& zeile) {
    zeile.SetBezWarenGruppen(Y_Kid_Set(gruppen));
    return zeile.SetZuschlagProzentTo(satz);
  });
}

// davonMontage is a part of netto, not an addition: 1000 and 300 mean 1000 in all, 300 of it for
// installation.
Y_TeilRechnungsEntry& TestSummen::AddTeilRechnung(double netto, double davonMontage) {
  return Add<Y_TeilRechnungsEntry>([&](auto& zeile) {
    const Y_NettoSummenListe alles{{.NettoSumme = Betrag(netto), .IdMwst = Mwst19, .IdMwst2 = Mwst7}},
        montage{{.NettoSumme = Betrag(davonMontage), .IdMwst = Mwst19, .IdMwst2 = Mwst7}};
    // A new id each time, so that two part invoices in one quote do not refer to the same
    // document.
    zeile.SetBelegId(Y_KidFactory::GetNewKid());
    // The first rate of the system has to be the one of Mwst19, or it would not fit the net sums
    // above.
    zeile.SetMwst(Stammdaten::CreateMWSTSystem().GetConstIterator().front());
    zeile.SetNettoSummen(alles, alles);
    zeile.SetDienstleistungsNettoSummen(montage, montage);
    return zeile.SetMultiLanguageDruckTxt({});
  });
}

Y_AbschlagZahlungsEntry& TestSummen::AddAbschlag(double netto) {
  return Add<Y_AbschlagZahlungsEntry>([&](auto& zeile) {
    const auto summen = Y_NettoSummenListe::CreateFromBetrag(Mwst19, Betrag(netto), Betrag(netto));
    zeile.SetBelegId(Y_KidFactory::GetNewKid());
    zeile.SetMwst(Mwst19);
    zeile.SetNettoSummen(summen, summen);
    return zeile.SetMultiLanguageDruckTxt({});
  });
}

Texte TestSummen::Zeilen(Y_LumoAnsicht ansicht) const {
  Texte texte;
  for (const ISumTabEntry* zeile : Summen()) {
    Y_ViewContainerSequenz rows;
    Verlange(zeile->ToViewContainer(rows), "showing a line");
    // The last column of the first row tells whether the grid shows the line. Hidden lines are
    // left out, so an index into the result counts shown lines only.
    if (!rows.pFirst()->ValueAt<bool>(rows.pFirst()->GetCount() - 1)) continue;
    const bool summe = zeile->IsBruttoSummenEntry() || dynamic_cast<const Y_SummenZeile*>(zeile);
    texte.push_back(Art(*zeile) + " " + Text(zeile->GetAusgangsBetrag(ansicht)) +
                    (summe ? "" : " " + Text(zeile->GetZuschlagBetrag(ansicht))));
  }
  return texte;
}

// Const only for the test object: the document's totals are brought up to date first, so that
// DoWork does not read old ones.
std::unique_ptr<Y_SumTabSummenErsteller> TestSummen::Ausgewertet(int mode) const {
  auto summen = std::make_unique<Y_SumTabSummenErsteller>(mode);
  Verlange(beleg->AktualisiereSummenDaten() && summen->DoWork(beleg), "evaluating the totals");
  return summen;
}

const Y_MwstSummenEntry& TestSummen::Mwst19Zeile() const {
  Y_ListPos pos;
  const Y_MwstSummenEntry* zeile = Summen().FindMwstSummenEntry(pos, Mwst19, false, false);
  // Has to leave the method when there is no such line, as the pointer is dereferenced next.
  Verlange(zeile, "finding the VAT line");
  return *zeile;
}
