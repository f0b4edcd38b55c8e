// A quote as each version of the record has stored it.
#include "Belege.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/production/YKonstruktionsAnforderung.h"
#include "lumo/totalstable/YZahlung.h"

namespace {
class AlteBelege : public Belege {
 protected:
  AlteBelege() { AddPosition(vorlage, 2, 100); }

  std::string Record(int version) const {
    Y_Archive record;
    const auto von = [&](int erste, int letzte, const auto&... werte) {
      if (version >= erste && version <= letzte) (werte.StoreToArchive(record), ...);
    };
    const auto seit = [&](int erste, const auto&... werte) { von(erste, 37, werte...); };
    const auto teilSeit = [&](int erste, const auto&... werte) {
      if (version >= erste) record.StoreBool(true);
      seit(erste, werte...);
    };
    const X_Date tag = Y_Date(2008, 1, 7);
    const Y_LStringW veraltet = L"VERALTET";
    Y_Termin lieferung;
    lieferung.MoveStartTo(lieferTag);
    Y_BelegTerminListe termine;
    termine.SetLieferTermin(lieferung);
    Y_StatusCounts zaehler;
    zaehler[Y_StatusCounts::Uebergebbare] = 2;

    record.StoreUByte(std::uint8_t(version));
    seit(3, Y_ID(55));
    seit(17, vorlage.GetMandantenWaehrung(), vorlage.GetGpWaehrung());
    seit(3, Y_ID(4711), Y_Nummernkreis(), Y_LStringW(L"Maier"), Y_LStringW(L"Altbau"));
    seit(35, X_String(L"ext-7"));
    seit(3, tag, tag, Stammdaten::ErloesInland, Stammdaten::Verwaltung);
    seit(6, Stammdaten::PosTexte);
    seit(15, Stammdaten::BelegTexte);
    seit(24, X_Id());
    seit(19, X_Id(Y_ID(19)));
    seit(21, Kunde);
    von(3, 9, X_Id(Y_ID(1)), X_Id(Y_ID(2)));
    seit(3, X_Date());
    von(3, 4, tag);
    von(3, 9, tag, tag, Y_LStringW(L"BELEGSTATUS_ERFASST"), veraltet, veraltet);
    von(3, 7, veraltet);
    seit(14, Y_AtBAStatus::NichtAnBaUebergeben());
    seit(3, Y_AtLieferStatus::TeilGeliefert());
    seit(32, Y_AtVertragStatus::NichtAnVertragUebergeben());
    seit(11, Y_AtBetriebsStatus::NichtAufbereitet());
    seit(20, Y_AtAbrechnungStatus::NichtBerechnet());
    seit(26, Y_AtGutschriftsStatus::NichtGutgeschrieben());
    seit(10, Y_AtBelegUebernahmeStatus::Erfasst());
    von(3, 33, Y_Rabattschema());
    seit(34, vorlage.GetRabattEinstellungen());
    seit(3, Y_KalkSchema());
    von(27, 27, Y_KonstruktionsAnforderung(true));
    seit(28, vorlage.GetEinsatzEmpfehlungsDaten());
    seit(31, vorlage.GetWaermeschutzEmpfehlungsDaten());
    seit(18, vorlage.GetObjektKalkulationSettings());
    von(4, 6, Y_MWSTSystem());
    seit(7, vorlage.GetMwstSettings());
    von(5, 15, lieferung, Y_Termin());
    von(12, 15, Y_Termin());
    von(16, 22, termine);
    seit(3, vorlage.GetAnschrift());
    seit(22, Y_Anschrift(), Y_Anschrift());
    seit(3, Y_ItKontaktListe());
    von(9, 24, *vorlage.GetEinstellungsDaten());
    seit(3, Y_MultiLanguageRTFText(), Y_MultiLanguageRTFText(), Y_SingleLanguageRTFText());
    seit(13, Y_Kid_Set());
    if (version >= 36) record.StoreInt32(2);
    seit(36, zaehler);
    seit(37, Y_ActivityStatusListe());
    seit(33, X_Blob());
    teilSeit(25, *vorlage.GetEinstellungsDaten());
    teilSeit(3, *vorlage.GetPositionsDaten());
    teilSeit(3, *vorlage.GetSummenDaten());
    teilSeit(3, vorlage.GetZahlungsDaten()->ClassName(), *vorlage.GetZahlungsDaten());
    record.StoreUByte(3);  // the quote's own
    return Bytes(record);
  }

  const Y_Date lieferTag{2008, 2, 4};
  Y_Angebot& vorlage = Neu<Y_Angebot>();
};

TEST_F(AlteBelege, EveryVersionLoadsAndIsStoredAsTheNewest) {
  for (int version = 3; version <= 37; ++version) {
    SCOPED_TRACE(version);
    const auto alter = Lade(L"Y_Angebot", Record(version));
    if (version >= 5 && version < 23) {
      EXPECT_EQ(alter->GetLieferTermin().GetStart(), lieferTag);
    }
    const auto angebot = Lade(L"Y_Angebot", Bytes(*alter));
    EXPECT_EQ(angebot->GetBezeichnung({}), L"Altbau");
    EXPECT_EQ(angebot->GetGpId(), X_Id(Kunde));
    EXPECT_EQ(angebot->GetGpWaehrung().GetIsoCode(), L"EUR");
    EXPECT_EQ(angebot->GetAnschrift().GetName(), L"Berger");
    EXPECT_EQ(angebot->GetLieferStatus(), Y_AtLieferStatus::TeilGeliefert());
    EXPECT_EQ(angebot->GetUebergebbarePosStkZahl(), 2);
    EXPECT_EQ(angebot->GetBelegSumme(Mandant), Betrag(238));
  }
}

TEST_F(AlteBelege, DatesThatTheHostHasNeverHadSurviveTheTakeover) {
  const auto angebot = Lade(L"Y_Angebot", Record(22));
  auto& auftrag = Neu<Y_Auftrag>();
  ASSERT_TRUE(auftrag.UebernehmeTermineAusVorgBeleg(angebot.get()));
  EXPECT_EQ(auftrag.GetLieferTermin().GetStart(), lieferTag);
  EXPECT_EQ(angebot->GetLieferTermin().GetStart(), lieferTag);
}
}  // namespace
