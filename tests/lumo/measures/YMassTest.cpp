/*
 * Checks what the measures have in common, whichever of the three kinds and four dimensions they
 * are: creation by name, archive records, exchange items, rasters, hints, sums and print fields.
 * Many tests loop over s_arten, make a measure from kind plus dimension and let FillMass give it
 * data. Describe turns the stored record into a string, so two measures are compared by the bytes
 * they would write. Those bytes also serve as raw material for the tests of old and damaged
 * records.
 */
#include "lumo/measures/YMass.h"

#include "Masse.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YViewContainer.h"
#include "platform/calc/YMengenFormel.h"
#include "platform/core/YArchive.h"
#include "platform/core/YException.h"
#include "platform/core/YRecord.h"
#include "support/Mutations.h"
#include "support/RecordingErrorHandler.h"
#include "support/TestStammdaten.h"

namespace {
class YMass : public testing::Test {
 protected:
  TestStammdaten stammdaten;
  RecordingErrorHandler handler;
};

// Kind and dimension joined give the class name. The order counts: Besucher picks kinds by index,
// and the position of a dimension gives its bit in the test of the twelve kinds.
const Y_LStringW s_arten[] = {L"Y_EinzelMass", L"Y_FormelMass", L"Y_AufmassListenMass"};
const Y_LStringW s_dimensionen[] = {L"Anzahl", L"Breite", L"Hoehe", L"Tiefe"};

// All that a measure stores, as text.
std::string Describe(const IMass& mass) {
  Y_Archive archive;
  mass.StoreToArchive(archive);
  // The size a measure announces must match what it writes, and each comparison made through
  // Describe checks that too.
  EXPECT_EQ(archive.Bufsize(), mass.ArchiveSize());
  return std::string(reinterpret_cast<const char*>(archive.pBuffer()), archive.Bufsize());
}

// With a raster, and a value that it changed.
void FillMass(IMass& mass) {
  // The raster becomes 500, 1000, 1500, 2000, so the 700 is raised to 1000. One item serves each
  // kind: the formula measure takes its formula from it. A failed ASSERT here leaves this helper
  // but does not stop the calling test.
  Y_ExchangeItemClass item(L"dim");
  FillArtikelDim(item, L"MASSZUGRIFF_NEXTRASTER", true, 500, 2000, {1000, 1500});
  item.AddItem(L"mass", 700.0);
  item.AddItem(L"formel", L"A1*1.5");
  ASSERT_TRUE(mass.InitByArtikelDimData(&item, NoError()));
}

TEST_F(YMass, MakesTheTwelveKindsByName) {
  class Besucher : public IMassVisitor {
    Y_CLASS(Besucher)
    Y_LStringW art;
    bool VisitEinzelMass(Y_EinzelMass&) override {
      art = s_arten[0];
      return true;
    }
    bool VisitFormelMass(Y_FormelMass&) override {
      art = s_arten[1];
      return true;
    }
    // Returns false, unlike the other two, so that the test can see Accept hand on the visitor's
    // result.
    bool VisitAufmassListenMass(Y_AufmassListenMass&) override {
      art = s_arten[2];
      return false;
    }
  };
  for (const Y_LStringW& art : s_arten) {
    for (const Y_LStringW& dimension : s_dimensionen) {
      const Y_LStringW name = art + dimension;
      SCOPED_TRACE(name.ToUtf8());
      // The lookup expects the name in capitals; the mixed spelling further down finds nothing.
      const auto mass = Y_Mass::CreateMassByClassName(name.ToUpper());
      ASSERT_TRUE(mass);
      EXPECT_EQ(mass->ClassName(), name);
      // Each question gets its own bit, so the sum matches only if exactly the right one says yes.
      // For Hoehe, at index 2, that is 4 = 1 << 2.
      EXPECT_EQ(mass->IsAnzahl() + 2 * mass->IsBreite() + 4 * mass->IsHoehe() + 8 * mass->IsTiefe(),
                1 << (&dimension - s_dimensionen));
      EXPECT_EQ(mass->GetEinheitKurzBez(), mass->IsAnzahl() ? L"Stck" : L"mm");
      // A single count starts at 1, the other kinds and dimensions at 0.
      EXPECT_EQ(mass->GetMenge().GetValue(), mass->IsAnzahl() && mass->IsEinzelMass() ? 1.0 : 0.0);
      Besucher besucher;
      EXPECT_EQ(mass->Accept(besucher), !mass->IsAufmassListenMass());
      EXPECT_EQ(besucher.art, art);
    }
  }
  EXPECT_FALSE(Y_Mass::CreateMassByClassName(L"Y_EinzelMass"));
  EXPECT_EQ(Y_Mass::CreateMassByStocksvcClassName(L"y_artikeldimhoehe", true, false)->ClassName(),
            L"Y_AufmassListenMassHoehe");
  // Both flags together give no measure and no error, whereas an unknown dimension is reported
  // once.
  EXPECT_FALSE(Y_Mass::CreateMassByStocksvcClassName(L"Y_ArtikelDimHoehe", true, true));
  EXPECT_TRUE(handler.IsEmpty());
  EXPECT_FALSE(Y_Mass::CreateMassByStocksvcClassName(L"Y_ArtikelDimFarbe", false, false));
  EXPECT_EQ(handler.Count(AT_Error), 1);
}

TEST_F(YMass, IsStoredCopiedAndExchangedWhole) {
  for (const Y_LStringW& art : s_arten) {
    SCOPED_TRACE(art.ToUtf8());
    const auto mass = Y_Mass::CreateMassByClassName(art + L"Breite");
    FillMass(*mass);
    Y_Archive archive;
    // The name goes in front of the record. CreateMassFromArchive uses it to make an empty measure
    // and leaves the archive at the record, which LoadFromArchive then reads.
    mass->ClassName().ToUpper().StoreToArchive(archive);
    mass->StoreToArchive(archive);
    const auto loaded = Y_Mass::CreateMassFromArchive(archive);
    ASSERT_TRUE(loaded);
    loaded->LoadFromArchive(archive);
    EXPECT_EQ(Describe(*loaded), Describe(*mass));
    EXPECT_EQ(Describe(*mass->CreateCopy()), Describe(*mass));

    Y_ExchangeItemClass item(L"mass");
    ASSERT_TRUE(mass->ToExchangeItem(&item));
    loaded->SetToZeroValue();  // keeps the id, which no item brings
    // Proves that the measure really lost its data, so that the equality after reading the item
    // means something.
    EXPECT_NE(Describe(*loaded), Describe(*mass));
    ASSERT_TRUE(loaded->FromExchangeItem(&item));
    EXPECT_EQ(Describe(*loaded), Describe(*mass));
    // With one part taken out, the item must be refused and the gap reported.
    item.ExtractItemAlive(L"rastermasse");
    EXPECT_FALSE(loaded->FromExchangeItem(&item));
    EXPECT_TRUE(handler.Has(L"YAPPFW_ERR_MISSING_XITEM"));
  }
}

TEST_F(YMass, ReadsOldRecords) {
  // Writes the head that version 1 of each kind begins with. A formula, if there is one, stands
  // between the label and the unit.
  const auto kopf = [](Y_Archive& archive, int version, const Y_LStringW& formel) {
    archive.StoreUByte(version);
    Y_ID(77).StoreToArchive(archive);
    Y_LStringW(L"Breite").StoreToArchive(archive);
    if (!formel.IsEmpty()) formel.StoreToArchive(archive);
    Y_ID(5).StoreToArchive(archive);  // a unit known by its short name alone
    Y_LStringW(L"mm").StoreToArchive(archive);
    archive.StoreDouble(1200);
  };
  const auto lade = [](IMass& mass, Y_Archive& archive) {
    mass.LoadFromArchive(archive);
    EXPECT_FALSE(archive.IsDamaged());
    // Reading must stop exactly at the end: a field too many or too few would shift whatever
    // follows in a larger archive.
    EXPECT_EQ(archive.CurrentPos(), archive.Bufsize());
    EXPECT_EQ(mass.GetMassText(), L"Breite");
    EXPECT_EQ(mass.GetMenge(), Y_Menge(1200, Stammdaten::Millimeter));
  };
  Y_Archive einzel;
  kopf(einzel, 1, {});
  Y_EinzelMassBreite einzelMass;
  lade(einzelMass, einzel);

  // The separator is a single byte in versions 1 and 2 and a string in version 3. The unit for the
  // view exists from version 2 on; for version 1 the reader must fill in metres itself.
  for (const int version : {1, 2, 3}) {
    Y_Archive formel;
    kopf(formel, version, L"A1*1,5");
    if (version == 3) Y_LStringW(L",").StoreToArchive(formel);
    else formel.StoreUByte(',');
    if (version > 1) Y_LStringW(L"m").StoreToArchive(formel);
    Y_FormelMassBreite mass;
    lade(mass, formel);
    Y_ViewContainer row;
    mass.GetVermassungsDaten(row);
    EXPECT_EQ(row.ValueAt<Y_LStringW>(1), L"m") << "without it the view shows no value";
    EXPECT_EQ(row.ValueAt<Y_LStringW>(3), L"1.200000");
    // The formula turns into A1*1.5 only if the comma was read from the record as its separator.
    mass.ChangeDecSep(L'.');
    EXPECT_EQ(mass.GetFormel(), L"A1*1.5");
  }

  Y_Archive liste;
  kopf(liste, 1, {});
  // Version 1 keeps the rows as a bare array behind the head. They add up to the 1200 that the
  // head states.
  Y_Real_Array<double>{500, 700}.StoreToArchive(liste);
  Y_AufmassListenMassBreite listenMass;
  lade(listenMass, liste);
  EXPECT_EQ(listenMass.GetNbrOfValues(), 2);

  // Between them the rows stood as plain numbers behind the shared part.
  std::string bytes = Describe(*NewListe<Y_AufmassListenMassBreite>({}));
  // The first byte is the version. The list is empty, so its record ends with the row count;
  // cutting that off leaves the shared part, and the plain numbers can follow.
  bytes.front() = 2;
  Y_Archive zahlen;
  zahlen.StoreBytes(bytes.data(), int(bytes.size() - sizeof(std::int32_t)));  // without the count of rows
  Y_Real_Array<double>{500, 600, 700}.StoreToArchive(zahlen);
  listenMass.LoadFromArchive(zahlen);
  EXPECT_EQ(listenMass.GetNbrOfValues(), 3);
  EXPECT_EQ(listenMass.GetEintraege().back().Wert, 700);

  // The shared part without its two flags, which came with versions 2 and 3.
  Y_Archive ohneFlaggen;
  // Two versions in a row: 2 for the measure, then the 1 that kopf writes for the part inside it.
  ohneFlaggen.StoreUByte(2);
  kopf(ohneFlaggen, 1, {});
  Y_LStringW(L"MASSZUGRIFF_EXAKT").StoreToArchive(ohneFlaggen);
  ohneFlaggen.StoreBool(true);
  ohneFlaggen.StoreBool(false);
  Y_Real_Array<double>{1200, 1300}.StoreToArchive(ohneFlaggen);
  lade(einzelMass, ohneFlaggen);
  EXPECT_EQ(einzelMass.GetStartMenge().GetValue(), 1200);
}

TEST_F(YMass, RefusesDamagedRecords) {
  // One intact record per kind, first cut at each length and later used as the base for mutations.
  std::vector<std::string> samples;
  for (const Y_LStringW& art : s_arten) {
    const auto mass = Y_Mass::CreateMassByClassName(art + L"Breite");
    FillMass(*mass);
    samples.push_back(Describe(*mass));
    // Cut short anywhere, it is damaged.
    for (std::size_t length = 0; length < samples.back().size(); ++length) {
      Y_Archive archive;
      archive.StoreBytes(samples.back().data(), int(length));
      const auto loaded = mass->CreateCopy();
      // A cut record may end in two ways: the archive is marked as damaged, or a Y_InfoException
      // is thrown.
      try {
        loaded->LoadFromArchive(archive);
        EXPECT_TRUE(archive.IsDamaged()) << length;
      } catch (const Y_InfoException&) {
      }  // the name of the unit is cut
    }
  }
  // Each altered record goes to all three kinds, not just the one that wrote it. The result is not
  // looked at; what counts is that loading ends normally or with a Y_InfoException.
  ForEachMutation(samples, 500, [&](const std::string& bytes) {
    for (const Y_LStringW& art : s_arten) {
      Y_Archive archive;
      archive.StoreBytes(bytes.data(), int(bytes.size()));
      const auto mass = Y_Mass::CreateMassByClassName(art + L"Breite");
      try {
        mass->LoadFromArchive(archive);
      } catch (const Y_InfoException&) {
      }
    }
  });
}

TEST_F(YMass, TakesTheRasterOfTheArticle) {
  const auto raster = [](const IMass& mass) {
    Y_ExchangeItemClass item(L"mass");
    mass.ToExchangeItem(&item);
    Y_Real_Array<double> werte;
    for (const auto& wert : *item.GetItemSequence(L"rastermasse"))
      werte.AddTail(wert->GetExchangeValue()->GetDoubleValue());
    return werte;
  };
  const auto mass = NewMass<Y_EinzelMassTiefe>();
  Y_ExchangeItemClass item(L"dim");
  // The limits 0 and 3000 join the steps, which are sorted and freed of duplicates: 1000, 1000, 0
  // becomes 0, 1000, 3000.
  FillArtikelDim(item, L"MASSZUGRIFF_NEXTRASTER", false, 0, 3000, {1000, 1000, 0});
  ASSERT_TRUE(mass->InitByArtikelDimData(&item, NoError()));
  EXPECT_EQ(raster(*mass), (Y_Real_Array<double>{0, 1000, 3000}));
  EXPECT_EQ(mass->GetMenge().GetValue(), 0) << "the smallest one";

  Y_ExchangeItemClass artikel(L"artikel");
  auto& dimensionen = artikel.AddNew<Y_ExchangeItemSequence>(L"artikeldimliste");
  // The article has a width but no depth yet, so a depth measure finds nothing to take over and
  // keeps its raster.
  FillArtikelDim(dimensionen.AddNew<Y_ExchangeItemClass>(L"y_artikeldimbreite"), L"", false, 1, 2, {});
  Y_Error error;
  EXPECT_FALSE(mass->UpdateZuordnungsDaten(&artikel, error));
  EXPECT_EQ(error.ErrorItemListe().front().GetKey(), L"ERF_ERR_DIM_MISSING");
  EXPECT_EQ(raster(*mass).Anzahl(), 3) << "unchanged";
  auto& tiefe = dimensionen.AddNew<Y_ExchangeItemClass>(L"Y_ArtikelDimTiefe");
  // Equal limits shrink the raster to the single value 500, and the validator then accepts nothing
  // but that in the two inputs tried.
  FillArtikelDim(tiefe, L"MASSZUGRIFF_EXAKT", true, 500, 500, {});
  EXPECT_TRUE(mass->UpdateZuordnungsDaten(&artikel, error));
  EXPECT_EQ(raster(*mass), Y_Real_Array<double>{500});
  const auto validator = mass->CreateValidator(L',');
  EXPECT_EQ(validator->Validate(L"500"), Y_Validator::Acceptable);
  EXPECT_EQ(validator->Validate(L"501"), Y_Validator::Invalid);
}

TEST_F(YMass, TellsItsHintsToWhoSetsIt) {
  const auto mass = NewMass<Y_EinzelMassBreite>();
  FillMass(*mass);
  EXPECT_EQ(mass->GetMenge().GetValue(), 1000);
  EXPECT_TRUE(mass->IsMassAngepasst());
  Y_Error hints;
  // 2001 is above the largest value, 2000. It is taken all the same, and the hint goes to the
  // caller's error object, not to the handler.
  EXPECT_TRUE(mass->SetMassDaten(2001, hints));
  EXPECT_TRUE(mass->IsMassOutOfRange());
  EXPECT_FALSE(hints.IsEmpty());
  EXPECT_TRUE(handler.IsEmpty());

  Y_ViewContainer row;
  row.Add(L"Breite");
  row.Add(2002.0);
  row.Add(true);  // edited
  bool changed = false;
  // On this path the caller passes no error object, so the hint reaches the handler instead.
  EXPECT_TRUE(mass->SetVermassungsDaten(row, changed));
  EXPECT_TRUE(changed);
  EXPECT_EQ(handler.Count(AT_Hint), 1);
  EXPECT_TRUE(mass->CompareVermassungsDaten(row));
  mass->SetMassDaten(2003, NoError());
  EXPECT_FALSE(mass->CompareVermassungsDaten(row));
  // An infinite value is refused and the 2003 stays.
  EXPECT_FALSE(mass->SetMassDaten(HUGE_VAL, hints));
  EXPECT_EQ(mass->GetMenge().GetValue(), 2003);
}

TEST_F(YMass, AddsWhatConverts) {
  const auto mass = NewMass<Y_EinzelMassBreite>(1000);
  // A default-constructed measure has no unit. This one gets metres from the import; the one added
  // further down stays without and is refused.
  Y_EinzelMassBreite meter;
  Y_ExchangeItemClass item(L"mass");
  item.AddItem(L"mass_text", L"");
  item.AddItem(L"einheit", L"m");
  item.AddItem(L"mass", 0.1);
  ASSERT_TRUE(meter.InitByImportedData(&item, NoError()));
  Y_Error error;
  // 3 * 0.1 m is 300 mm, which makes 1300. The two failing additions after it must not alter that
  // sum.
  EXPECT_TRUE(mass->AddMenge(meter, 3, error));
  EXPECT_DOUBLE_EQ(mass->GetMenge().GetValue(), 1300);
  EXPECT_FALSE(mass->AddMenge(*NewMass<Y_EinzelMassAnzahl>(), 1, error));
  EXPECT_TRUE(handler.Has(L"LUMO_ERR_ORIG_EINHEITEN_DIFFERENT"));
  EXPECT_FALSE(mass->AddMenge(Y_EinzelMassBreite(), 1, error));
  EXPECT_TRUE(handler.Has(L"LUMO_ERR_MASS_EINHEIT_MISSING"));
  EXPECT_DOUBLE_EQ(mass->GetMenge().GetValue(), 1300);
}

TEST_F(YMass, AnswersPrintFields) {
  struct Case {
    Y_LStringW mass, key, text;
  };  // no text: not answered
  // Keys are matched without regard to case, and a measure does not answer for another dimension.
  // FillMass gives the list one row; rows in keys count from 1, so Z[1] is answered and Z[2] is
  // not.
  const Case cases[] = {
      {L"Y_EinzelMassBreite", L"DIM_ARTIKELMASS_BREITE_TEXT", L"Lichte Breite"},
      {L"Y_EinzelMassBreite", L"dim_artikelmass_breite_einheit", L"mm"},
      {L"Y_EinzelMassBreite", L"DIM_ARTIKELMASS_BREITE\\DIM_ARTIKELMASS_BREITE_WERT\\EINHEIT", L"mm"},
      {L"Y_EinzelMassBreite", L"DIM_ARTIKELMASS_HOEHE_TEXT", L""},
      {L"Y_FormelMassBreite", L"DIM_ARTIKELMASS_BREITE_FORMEL", L"A1*1.5"},
      {L"Y_FormelMassHoehe", L"DIM_ARTIKELMASS_BREITE_FORMEL", L""},
      {L"Y_AufmassListenMassBreite", L"ZEILEN[]", L"1"},
      {L"Y_AufmassListenMassBreite", L"Z[1]\\DIM_ARTIKELMASS_BREITE\\DIM_ARTIKELMASS_BREITE_WERT\\EINHEIT", L"mm"},
      {L"Y_AufmassListenMassBreite", L"Z[2]\\DIM_ARTIKELMASS_BREITE\\DIM_ARTIKELMASS_BREITE_WERT\\EINHEIT", L""},
  };
  for (const Case& c : cases) {
    const auto mass = Y_Mass::CreateMassByClassName(c.mass);
    FillMass(*mass);
    Y_FieldContainerItem item(c.key);
    EXPECT_EQ(mass->FillFieldContainer(c.key, item, nullptr), !c.text.IsEmpty()) << c.key.ToUtf8();
    EXPECT_EQ(item.GetValue().ToString(), c.text) << c.key.ToUtf8();
  }
  Y_FieldContainerItem item(L"");
  // A single count answers this key, a count from a formula does not.
  EXPECT_TRUE(NewMass<Y_EinzelMassAnzahl>()->FillFieldContainer(L"DIM_ARTIKELMASS_ANZAHL_VORHANDEN", item, nullptr));
  EXPECT_FALSE(NewMass<Y_FormelMassAnzahl>()->FillFieldContainer(L"DIM_ARTIKELMASS_ANZAHL_VORHANDEN", item, nullptr));
}
}  // namespace
