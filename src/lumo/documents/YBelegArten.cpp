// The table of the kinds of documents: what each supports, accepts and begins with.
#include "lumo/documents/YBelegArten.h"

#include "lumo/postab/YPosTab.h"
#include "platform/core/YException.h"

namespace {
using enum Y_BelegEigenart;
using enum Y_BelegFeature;
using enum AT_BelegTermin;
using Art = Y_AtVKBelegArt;
using Features = Y_EnumSet<Y_BelegFeature>;
using Kopf = Y_BelegKopfTeil;
using V = Y_BelegVorbelegung;
using Zeilen = std::vector<Y_BelegArtInfo>;

// Builds the rows that Y_BelegArtInfo::Get hands out. Except for the two LV kinds, a row starts
// from the features of Standard, directly or through a narrower set made of it, and then gives and
// takes with Mit and Ohne. Both return a new set, so a shared one is never changed by a row. Their
// order counts: a later Ohne removes what an earlier Mit gave. Kinds with much in common share a
// function, and the four groups are put together once, at the first call of Get.
Features Standard() {
  Features features;
// The list calls this macro with each feature and its flag. A feature newly marked as standard
// there thus enters the starting set of eighteen of the twenty kinds, and a row that must not have
// it has to take it away.
#define Y_FEATURE(Name, IsStandard) if (IsStandard) features = features.Mit({Name});
  Y_BELEG_FEATURES(Y_FEATURE)
#undef Y_FEATURE
  return features;
}

// Groups of features that the kinds give up together.
Features PreisEingriffe() {
  return {ZielWertCtrl, MatPreisCtrl, RabInternChange, PosSummenChange, KundenRabattVerrechnung};
}
// Art::TeilRechnung and Art::SchlussRechnung lose these through kette, though they do not go
// through MitFestenPreisen.
Features NeuBewertung() {
  return {AuswertungsChange, NeuKalkulation, NeuRabattierung, KdRabBerechnungChange, EkUpdate, GpPreisUpdate};
}
Features TerminEingabe() { return {LieferTerminEingabe, MontageTerminEingabe}; }
Features MengenReports() { return {MontageReport, ZeitenReport, GewichtReport, MaterialReport}; }
// Leaves PreisReport and BelegSummen as Standard has them. OhnePreise removes both, NurAbrechnung
// only PreisReport.
Features MitFestenPreisen() { return Standard().Ohne(PreisEingriffe()).Ohne(NeuBewertung()); }
// The basis of the production order and the delivery note. MengenListenDruck is given here because
// the sets it starts from may lack it.
Features OhnePreise() {
  return MitFestenPreisen()
      .Mit({MengenListenDruck})
      .Ohne({BelegSummen, BelegZahlungsBedingungen, ZuordnungsCtrl, PreisReport, SummenReport, PreisVergleichReport,
             KalkDataExport});
}
// The basis of Art::AbZahlung, Art::Buergschaft and Art::Gutschrift, each of which takes away
// more. What one of them needs back it has to add after this call.
Features NurAbrechnung() {
  return MitFestenPreisen()
      .Ohne(TerminEingabe())
      .Ohne(MengenReports())
      .Ohne({BelegEinstellungen, PreisReport, AddressChange, TechnikDatenChange, PosTextSchemaChange,
             BelegEinstellungUpdate, ObjektKalkulationSettings});
}

// The left list comes by value, so the caller's own list stays as it was. A bare list in braces
// cannot stand beside a plus sign, which is why the rows write out Y_String_Array.
Y_String_Array operator+(Y_String_Array entries, const Y_String_Array& weitere) {
  entries.insert(entries.end(), weitere.begin(), weitere.end());
  return entries;
}
// The lists are nested: these nine classes, eleven with TransferEntries, fifteen with Entries. A
// class added here is therefore accepted by the production order, by the six transfers and by each
// kind that uses Entries.
Y_String_Array Waren() {
  return {L"Y_ArtikelEntry",         L"Y_FreeArtikelEntry", L"Y_TechnikArtikelEntry",
          L"Y_KonstruktionsEntry",   L"Y_ZubehoerEntry",    L"Y_FreeZubehoerEntry",
          L"Y_TechnikZubehoerEntry", L"Y_StueckListEntry",  L"Y_TechnikStueckListEntry"};
}
Y_String_Array TransferEntries() { return Waren() + Y_String_Array{L"Y_TextEntry", L"Y_ZwSumEntry"}; }
Y_String_Array Entries() {
  return TransferEntries() +
         Y_String_Array{L"Y_AnbauEntry", L"Y_SumPosTabEntry", L"Y_SumZubehoerEntry", L"Y_UmbruchEntry"};
}

// An item added here reaches eleven kinds: four in Verkauf, the delivery note and, by way of
// rechnung, all six in Abrechnung. Single rows take items out again, as Art::Vertrag does with
// V::Texte.
Y_EnumSet<V> Kunde() {
  return {V::Partner, V::Vertriebsgebiet, V::Anschrift,     V::WeitereAnschriften, V::Konditionen,
          V::Konten,  V::Texte,           V::PosTextSchema, V::Einstellungen,      V::Zahlung};
}

Zeilen Verkauf() {
  const Features verkauf = Standard().Mit({UebernahmeStatus, MengenListenDruck, MaterialOptmierung});
  // Only Art::Angebot and Art::Auftrag get these six in addition. Art::HauptAuftrag starts from
  // verkauf, and Art::Vertrag from Standard alone.
  const Features erfassung =
      verkauf.Mit({MaterialVerfuegbarkeitsCheck, Aufmass, Duplizieren, Verwerfen, PosImport, PosSplitting});
  // Names its features one by one instead of starting from Standard, so a new standard feature
  // does not reach the two LV kinds until it is added here.
  const Features lv = {BelegSummen,          BelegAnschrift,        BelegLieferAnschrift, BelegRechnungsAnschrift,
                       BelegNotizen,         UebernahmeStatus,      StatusReport,         MwstKeyChange,
                       MwstBerechnungChange, MwstSystemBearbeitung, Alternativen};
  // The members must be named in the order in which Y_BelegArtInfo declares them, and one left out
  // keeps its empty default: Art::LvAbrechnung accepts no classes at all. Some entries belong
  // together across members. Where Y_KonstruktionsVarEntry is accepted, MitVarianten and the mode
  // MitKonstruktionsVarianten stand too, and MitNachtraegen goes with the mode
  // MitNachtragsPositionen.
  return {
      {.art = Art::Angebot(),
       .features = erfassung.Mit({Alternativen}),
       .entries = Entries() + Y_String_Array{L"Y_KonstruktionsVarEntry"},
       .eigenarten = {MitActivity, MitVarianten, OhneUebernommene},
       .termine = {LieferTermin, AufmassTermin, MontageTermin, NachfassTermin, GueltigkeitsTermin, VerkaufsPreisTermin},
       .posTabModes = Y_PosTab::MitKonstruktionsVarianten | Y_PosTab::MitAlternativen,
       .vorbelegung = Kunde().Mit({V::Nachfassen, V::Gueltigkeit, V::Tour, V::ZuAbschlaege})},
      {.art = Art::Auftrag(),
       .features = erfassung.Mit({BAStatus, LieferStatus, VertragStatus, BetriebsStatus, NachtragsDruck,
                                  LieferTerminErmittlung, BlockReservierung, PosComparison}),
       .entries = Entries(),
       .eigenarten = {MitActivity, MitKapaPlanung, MitNachtraegen},
       .termine = {LieferTermin, AufmassTermin, MontageTermin, GlasLieferTermin, RolladenLieferTermin, FertigungsBeginn,
                   GueltigkeitsTermin, VerkaufsPreisTermin},
       .posTabModes = Y_PosTab::MitNachtragsPositionen,
       .vorbelegung = Kunde().Mit({V::Gueltigkeit, V::Tour, V::ZuAbschlaege})},
      {.art = Art::HauptAuftrag(),
       .features = verkauf.Mit({AbrechnungsStatus, NachtragsDruck})
                       .Ohne({BelegNotizen, GpChange, AddressChange, RabInternChange, PosSummenChange,
                              KundenRabattVerrechnung}),
       .entries = Entries() + Y_String_Array{L"Y_KonstruktionsVarEntry"},
       .eigenarten = {MitNachtraegen, MitVarianten},
       .termine = {LieferTermin, AufmassTermin, MontageTermin, GlasLieferTermin, RolladenLieferTermin, FertigungsBeginn,
                   VerkaufsPreisTermin},
       .posTabModes =
           Y_PosTab::MitKonstruktionsVarianten | Y_PosTab::MitNachtragsPositionen | Y_PosTab::MitBedarfsPositionen,
       .vorbelegung = Kunde().Mit({V::Tour, V::ZuAbschlaege})},
      {.art = Art::Vertrag(),
       .features = Standard().Mit({AbrechnungsStatus}).Ohne({StatusReport}),
       .entries = Entries(),
       .termine = {LieferTermin, GueltigkeitsTermin, VerkaufsPreisTermin},
       .vorbelegung = Kunde().Mit({V::Gueltigkeit, V::ZuAbschlaege}).Ohne({V::Texte})},
      {.art = Art::Lv(),
       .features = lv.Mit({BelegTermine, BelegVorNachText, BelegZahlungsBedingungen, CasesvcAppearance, BelegCheck}),
       .entries = {L"Y_ItemEntry", L"Y_MarkupItemEntry", L"Y_PerfDescEntry", L"Y_CategoryEntry", L"Y_RemarkEntry"},
       .eigenarten = {OhneUebernommene, OhneTechnik},
       .vorbelegung = {V::Partner, V::Vertriebsgebiet, V::Konten, V::Zahlung}},
      {.art = Art::LvAbrechnung(),
       .features = lv.Mit({Uebernahme, RueckUebergabe}),
       .eigenarten = {OhneUebernommene, OhneTechnik},
       .vorbelegung = {V::Partner, V::Vertriebsgebiet, V::Anschrift, V::WeitereAnschriften, V::Konditionen, V::Konten,
                       V::Zahlung}},
  };
}

Zeilen Ausfuehrung() {
  // A delivery note refers to an order, but its predecessor may be the production order in
  // between. For that case it names eighteen parts that come from the order behind it, among them
  // surcharges and payment, which the production order does not import itself. A part not named
  // there is not redirected to that order.
  return {
      {.art = Art::BetriebsAuftrag(),
       .features = OhnePreise()
                       .Mit({BetriebsStatus, QorvDirection, PosComparison})
                       .Ohne({BelegVorNachText, FakturierungsDruck, GpChange, PosRundung, PosCopyFromBeleg}),
       .entries = Waren() + Y_String_Array{L"Y_AnbauEntry"},
       .eigenarten = {MitReferenz, MitKapaPlanung, OhneVerrechneteRabatte, OhneSummen, OhneZuAbschlagImport,
                      OhneZahlungsImport},
       .termine = {LieferTermin, AufmassTermin, MontageTermin, GlasLieferTermin, RolladenLieferTermin, FertigungsBeginn,
                   VerkaufsPreisTermin},
       .posTabModes = Y_PosTab::Fertigung | Y_PosTab::ExactBModi,
       .vorbelegung = {V::PartnerDerReferenz, V::Anschrift, V::WeitereAnschriften, V::Konditionen, V::PosTextSchema,
                       V::Tour, V::PlanungsModule, V::Einstellungen},
       .referenzen = {Art::Auftrag(), Art::HauptAuftrag()},
       .referenzVerlangt = true},
      {.art = Art::Lieferschein(),
       .features = OhnePreise().Mit({UebernahmeStatus}).Ohne({BelegEinstellungen, TechnikDatenChange}),
       .entries = Entries(),
       .eigenarten = {MitReferenz, OhneVerrechneteRabatte, OhneSummen, OhneZuAbschlagImport, OhneZahlungsImport},
       .termine = {LieferTermin, AufmassTermin, MontageTermin, VerkaufsPreisTermin},
       .vorbelegung = Kunde().Mit({V::PartnerDerReferenz, V::AnLieferAnschrift, V::Tour}),
       .referenzen = {Art::Auftrag()},
       .referenzVerlangt = true,
       .zwischenBeleg = Art::BetriebsAuftrag(),
       .ausDessenReferenz = {Kopf::GpAssignment, Kopf::Vertriebsgebiet, Kopf::Anschrift, Kopf::LieferAnschrift,
                             Kopf::RechnungsAnschrift, Kopf::Vortext, Kopf::Nachtext, Kopf::Notiz, Kopf::Termine,
                             Kopf::Waehrung, Kopf::Kondition, Kopf::EinsatzEmpfehlung, Kopf::Einstellungen,
                             Kopf::MwstSystem, Kopf::PostextSchema, Kopf::BelegTextSchema, Kopf::ZuAbschlag,
                             Kopf::ZahlungsBed}},
  };
}

Zeilen Abrechnung() {
  // Shared by Art::TeilRechnung and Art::SchlussRechnung. It leaves PreisEingriffe in, because the
  // final invoice keeps them; the partial invoice takes them away in its own row.
  const Features kette = Standard()
                             .Mit({ZahlEingangUpdate})
                             .Ohne(NeuBewertung())
                             .Ohne(TerminEingabe())
                             .Ohne({GpChange, AddressChange, TechnikDatenChange, BelegEinstellungUpdate});
  // All six kinds of this group start from this set, so the wish for the invoice address holds for
  // each of them, even where other items are taken out.
  const Y_EnumSet<V> rechnung = Kunde().Mit({V::AnRechnungsAnschrift});
  const std::vector termine = {LieferTermin, AufmassTermin, MontageTermin, VerkaufsPreisTermin};
  // A delivery note charges nothing, and goes to another address: nobody looks after its VAT, its rate of exchange or
  // who pays. One for several orders stands under the customer of the process, who need not be theirs.
  const auto ausDemAuftrag = {Kopf::GpAssignment,  Kopf::Vertriebsgebiet, Kopf::Anschrift,  Kopf::RechnungsAnschrift,
                              Kopf::Einstellungen, Kopf::ZahlungsBed,     Kopf::ZuAbschlag, Kopf::MwstSystem,
                              Kopf::Waehrung,      Kopf::Kondition};
  // Each row converts ausDemAuftrag into a set of its own, so nothing refers to the local list
  // after the return. The four kinds that can follow a delivery note share it. Texts, notes, dates
  // and the delivery address are not in it and so are not fetched from the order. Art::Buergschaft
  // and Art::Gutschrift name no document in between and have AnschriftWieVorgaenger instead.
  return {
      {.art = Art::Rechnung(),
       .features = Standard()
                       .Mit({GutschriftsStatus, Duplizieren})
                       .Ohne(TerminEingabe())
                       .Ohne({AddressChange, AuswertungsChange}),
       .entries = Entries(),
       .eigenarten = {MitReferenz},
       .termine = termine,
       .vorbelegung = rechnung.Mit({V::LandDesPartners, V::ZuAbschlaege}),
       .referenzen = {Art::Vertrag(), Art::Auftrag(), Art::HauptAuftrag(), Art::Lieferschein()},  // mostly a contract
       .zwischenBeleg = Art::Lieferschein(),
       .ausDessenReferenz = ausDemAuftrag},
      {.art = Art::AbZahlung(),
       .features = NurAbrechnung()
                       .Mit({UebernahmeStatus, ZahlEingangUpdate})
                       .Ohne({BelegTermine, ZuordnungsCtrl, SummenReport, GpChange, BelegTextSchemaChange,
                              MwstKeyChange, MwstBerechnungChange, BelegCheck, Uebernahme, PosRundung}),
       .entries = {L"Y_AbzZuZahlendeSummeEntry", L"Y_AftOffeneSummeEntry", L"Y_AftRestSummeEntry", L"Y_AftSummeEntry",
                   L"Y_AftTeilSummenEntry", L"Y_NeueAbzTeilSummenEntry", L"Y_VorgAbzTeilSummenEntry"},
       .eigenarten = {OhneVerrechneteRabatte, OhneTechnik, OhneZuAbschlagImport},
       .termine = {LieferTermin, VerkaufsPreisTermin},
       .vorbelegung = rechnung.Ohne({V::Konditionen, V::Konten, V::PosTextSchema}),
       .zwischenBeleg = Art::Lieferschein(),
       .ausDessenReferenz = ausDemAuftrag},
      {.art = Art::TeilRechnung(),
       .features = kette.Mit({UebernahmeStatus}).Ohne(PreisEingriffe()),
       .entries = Entries(),
       .eigenarten = {OhneVerrechneteRabatte},
       .termine = termine,
       .vorbelegung = rechnung.Mit({V::LandDesPartners}),
       .zwischenBeleg = Art::Lieferschein(),
       .ausDessenReferenz = ausDemAuftrag},
      {.art = Art::SchlussRechnung(),
       .features = kette.Mit({GutschriftsStatus}),
       .entries = Entries(),
       .termine = termine,
       .vorbelegung = rechnung.Mit({V::LandDesPartners}),
       .zwischenBeleg = Art::Lieferschein(),
       .ausDessenReferenz = ausDemAuftrag},
      {.art = Art::Buergschaft(),
       .features = NurAbrechnung().Ohne(
           {StatusReport, SummenReport, PreisVergleichReport, GpChange, KalkDataExport, Uebernahme, RueckUebergabe}),
       .entries = {L"Y_FreePositionEntry", L"Y_FreeArtikelEntry", L"Y_TextEntry", L"Y_UmbruchEntry"},
       .eigenarten = {MitReferenz, OhneUebernommene, AnschriftWieVorgaenger},
       .vorbelegung = rechnung.Ohne({V::Texte, V::Einstellungen}),
       .referenzen = {Art::SchlussRechnung(), Art::Rechnung()},
       .referenzVerlangt = true},
      {.art = Art::Gutschrift(),
       .features = NurAbrechnung().Ohne({BelegTermine, BelegZahlungsBedingungen, PreisVergleichReport, KalkDataExport}),
       .entries = Entries() + Y_String_Array{L"Y_FreePositionEntry"},
       .eigenarten = {MitReferenz, OhneUebernommene, OhneZahlungsImport, AnschriftWieVorgaenger},
       .vorbelegung =
           rechnung.Mit({V::PosTextSchemaDesVorgangs}).Ohne({V::PosTextSchema, V::Einstellungen, V::Zahlung}),
       .referenzen = {Art::Rechnung(), Art::SchlussRechnung()}},
  };
}

// The common basis of the six incoming and outgoing kinds. Prices are fixed and VAT is left out by
// V::OhneMwst, so the features for changing VAT go as well. It names neither dates nor references;
// only Ausgehend adds them.
Y_BelegArtInfo Transfer(const Art& art) {
  return {.art = art,
          .features = MitFestenPreisen()
                          .Mit({UebernahmeStatus})
                          .Ohne(TerminEingabe())
                          .Ohne(MengenReports())
                          .Ohne({BelegLieferAnschrift, BelegRechnungsAnschrift, BelegZahlungsBedingungen,
                                 FakturierungsDruck, ZuordnungsCtrl, StatusReport, SummenReport, PreisVergleichReport,
                                 GpChange, AnsichtChange, AddressChange, MwstKeyChange, MwstBerechnungChange,
                                 MwstSystemBearbeitung, KalkDataExport, Uebernahme, RueckUebergabe}),
          .entries = TransferEntries(),
          .eigenarten = {OhneUebernommene, OhneVerrechneteRabatte, OhneTechnik},
          .vorbelegung = {V::Partner, V::Konten, V::OhneMwst, V::Einstellungen}};
}

// The parameter ohne holds what a single kind loses beyond the common list. The exchange document
// passes an empty set and so keeps BelegEinstellungen as Transfer left it, while inquiry and order
// lose it.
Y_BelegArtInfo Eingehend(const Art& art, const Features& ohne) {
  Y_BelegArtInfo info = Transfer(art);
  info.features = info.features.Ohne(ohne).Ohne({BelegSummen, TechnikDatenChange, PosTextSchemaChange,
                                                 BelegTextSchemaChange, BelegCheck, PosRundung, PosCopyFromBeleg});
  // With the four imported classes an incoming document accepts fifteen, the eleven of
  // TransferEntries first.
  info.entries = info.entries + Y_String_Array{L"Y_ImportedPositionEntry", L"Y_ImportedSubPositionEntry",
                                               L"Y_ImportedFolgeZubehoerEntry", L"Y_ImportedPosExtensionEntry"};
  // The text scheme for the positions comes from the process here, whereas Ausgehend takes the one
  // for the kind. Each adds only one of the two, since Transfer has neither.
  info.vorbelegung = info.vorbelegung.Mit({V::Vertriebsgebiet, V::Anschrift, V::PosTextSchemaDesVorgangs});
  return info;
}

// Adds a reference, but does not demand it: referenzVerlangt stays false.
Y_BelegArtInfo Ausgehend(const Art& art) {
  Y_BelegArtInfo info = Transfer(art);
  info.eigenarten = info.eigenarten.Mit({MitReferenz});
  info.termine = {LieferTermin, MontageTermin};
  info.vorbelegung = info.vorbelegung.Mit({V::PosTextSchema});
  info.referenzen = {Art::Auftrag(), Art::Angebot(), Art::BetriebsAuftrag()};
  // Has an effect only together with ausDessenReferenz, which is still empty here. Transfers fills
  // it for the exchange document and the order; the outgoing inquiry keeps it empty and so
  // redirects no part.
  info.zwischenBeleg = Art::BetriebsAuftrag();
  return info;
}

// For inquiry and order, but not for the exchange document, which comes straight from Ausgehend
// and therefore has neither BestellMode nor the loss of BelegEinstellungen.
Y_BelegArtInfo AnLieferanten(const Art& art) {
  Y_BelegArtInfo info = Ausgehend(art);
  info.features = info.features.Ohne({BelegEinstellungen});
  info.posTabModes = Y_PosTab::BestellMode;
  return info;
}

Zeilen Transfers() {
  // Must be complete before bestellung is built, because that one extends its set of parts.
  Y_BelegArtInfo austausch = Ausgehend(Art::AusgehenderAustauschBeleg());
  austausch.vorbelegung = austausch.vorbelegung.Mit({V::Konditionen});
  // Twelve parts, without GpAssignment and Vertriebsgebiet: unlike a delivery note, a transfer
  // does not take over the partner or sales area of the order behind the production order.
  austausch.ausDessenReferenz = {Kopf::Anschrift,  Kopf::LieferAnschrift, Kopf::RechnungsAnschrift,
                                 Kopf::Vortext,    Kopf::Nachtext,        Kopf::Notiz,
                                 Kopf::Termine,    Kopf::Waehrung,        Kopf::Kondition,
                                 Kopf::MwstSystem, Kopf::ZuAbschlag,      Kopf::ZahlungsBed};

  Y_BelegArtInfo bestellung = AnLieferanten(Art::AusgehendeBestellung());
  // Joins the delivery and assembly dates from Ausgehend. As info is returned by value, the
  // outgoing inquiry does not get this third one.
  bestellung.termine.push_back(RolladenLieferTermin);
  // Mit returns a new set, so the order has sixteen parts while the exchange document stays at its
  // twelve. A part added to the twelve reaches the order as well.
  bestellung.ausDessenReferenz = austausch.ausDessenReferenz.Mit(
      {Kopf::EinsatzEmpfehlung, Kopf::Einstellungen, Kopf::PostextSchema, Kopf::BelegTextSchema});

  // The sets in braces become the parameter ohne of Eingehend; the empty one takes nothing away.
  return {Eingehend(Art::EingehendeAnfrage(), {BelegEinstellungen}),
          Eingehend(Art::EingehendeBestellung(), {BelegEinstellungen}),
          Eingehend(Art::EingehenderAustauschBeleg(), {}),
          AnLieferanten(Art::AusgehendeAnfrage()),
          bestellung,
          austausch};
}
}  // namespace

// The reference points into a table that lives until the program ends, so callers may keep it. A
// kind must have exactly one row: with two, the first in the order of the groups would hide the
// other.
const Y_BelegArtInfo& Y_BelegArtInfo::Get(const Y_AtVKBelegArt& art) {
  // Built at the first call, which the language guarantees to happen only once even with several
  // threads. The groups bring six, two, six and six rows.
  static const Zeilen gruppen[] = {Verkauf(), Ausfuehrung(), Abrechnung(), Transfers()};
  for (const Zeilen& gruppe : gruppen)
    for (const Y_BelegArtInfo& info : gruppe)
      if (info.art == art) return info;
  // A kind without a row gets an exception and no empty row, which would pass for a kind that
  // supports and accepts nothing. A new kind therefore needs its row before the first question
  // about it.
  throw Y_NullPtrException();
}
