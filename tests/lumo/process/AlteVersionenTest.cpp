// Processes as earlier programs stored them.
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/postab/YVKVorgangFactory.h"
#include "lumo/process/YVorgangManager.h"
#include "platform/trade/IRegionalschema.h"
#include "support/TestVorgang.h"

namespace {
// Writes the record of a process field by field in each stored layout from 4 to 30, the test
// parameter, and checks that Y_VkVorgang and the process factory read it back. StoreVorgang is a
// table of the layout: the order of its Store calls is the order in the archive, and each call
// names the first and last version that has its fields. The values come from the process that
// TestVorgang holds, so the expectations can be compared with it. The tests of AlteVorgaenge
// further down do the same for references and exchange items, with a loop over the versions
// instead of a parameter.
class AlteVersion : public testing::TestWithParam<int>, public TestVorgang {
 protected:
  // Both bounds are inclusive. The fold writes from left to right, so the order of the arguments
  // is the order in the archive. With version 8, Store(4, 7, x) writes nothing and Store(8, 30, x)
  // writes x.
  template <class... Fields>
  void Store(int from, int to, const Fields&... fields) {
    if (from <= GetParam() && GetParam() <= to) (StoreOne(fields), ...);
  }
  // The type of an argument picks its width: a plain 1 is an int and takes 32 bits, while a
  // version has to be passed as std::byte to take one unsigned byte. What is neither bool, int nor
  // std::byte goes to the template and stores itself.
  void StoreOne(bool value) { archive.StoreBool(value); }
  void StoreOne(int value) { archive.StoreInt32(value); }
  void StoreOne(std::byte version) { archive.StoreUByte(std::uint8_t(version)); }
  void StoreOne(const auto& record) { record.StoreToArchive(archive); }

  // Of the documents it writes ids and, from version 8, a few key data, not their contents. A test
  // therefore saves the documents before it reads the record.
  void StoreVorgang(const std::vector<const IBeleg*>& belege) {
    using Text = Y_LStringW;
    const Text alt = L"unused";
    Y_GpToGpRelationList relationen;
    relationen.emplace_back().SetRelationType(Y_AtGpToGpRelationType::RechnungsEmpfaenger());
    Store(4, 30, std::byte(GetParam()), false, X_Id(Y_ID(5)), Text(L"Haus|Garage"), X_String(Text(L"V-9")),
          Y_Nummernkreis());
    Store(13, 30, X_String(Text(L"T-1")));
    Store(29, 30, X_String());
    Store(4, 7, int(belege.size()));
    // Up to version 7 the list is a count followed by bare ids. From 8 the list and each entry
    // begin with a version byte, and an entry also has a flag, the number and the kind.
    Store(8, 30, std::byte(1), int(belege.size()));
    for (const IBeleg* beleg : belege) {
      Store(4, 7, beleg->GetKid());
      Store(8, 30, std::byte(1), beleg->GetKid(), true, beleg->GetBelegNummer(), beleg->GetBelegArt().Get());
    }
    Store(4, 30, Y_ID(), Text(), Y_Date(2009, 3, 4), Kunde);
    Store(4, 11, alt);
    Store(7, 16, alt);
    Store(4, 30, X_Id(), Text(), vorgang->GetMandantenWaehrung(), vorgang->GetGpWaehrung());
    Store(4, 27, Y_Rabattschema());
    Store(28, 30, vorgang->GetRabattEinstellungen());
    Store(4, 30, Y_KalkSchema());
    Store(26, 30, 3);
    // This 2 is what GetVersionsNr returns later. Records before 27 lack the field and have to
    // yield 1.
    Store(27, 30, 2);
    Store(21, 30, false);
    Store(30, 30, false);
    Store(25, 30, false);
    Store(4, 8, alt);
    Store(9, 30, vorgang->GetVorgangStatus());
    Store(4, 5, vorgang->GetMwstSettings().GetMwstSystem());
    Store(5, 5, alt);
    // Versions 4 and 5 have just the VAT system instead of these settings, yet the default VAT key
    // has to be the same after loading.
    Store(6, 30, vorgang->GetMwstSettings());
    Store(4, 30, Stammdaten::Inland, Ausland);
    Store(4, 9, alt, alt, alt, alt, alt, alt);
    Store(4, 30, Text(L"en"), Text(L"de"), Y_ID(), Y_ID(), vorgang->GetAnschrift(), Y_Anschrift(), Y_Anschrift(),
          Y_ItKontaktListe());
    // The empty list is the one for the general relations, and the filled one behind it holds the
    // payer of the invoices. If a reader swapped them, the check for no relation and one payer
    // would fail.
    Store(20, 30, Y_GpToGpRelationList());
    Store(4, 30, relationen, Y_DateiAblage(), Y_SingleLanguageRTFText());
    Store(19, 30, Y_NachtragsTextListe());
    Store(4, 30, Y_AlternativTextListe());
    Store(22, 23, Y_KonstruktionsAnforderung());
    Store(24, 30, Y_EinsatzEmpfehlung());
    Store(4, 30, Y_ID());
    Store(11, 30, Y_ID());
    Store(14, 30, Y_AtVorgangAbrechnungsArt::MultiGp().Get());
    Store(18, 22, Y_FileName(L"/projekte/V-9", true));
    Store(23, 30, Y_ProjektVerzeichnis());
  }

  Y_Archive archive;
};

TEST_P(AlteVersion, LoadsWithItsDocument) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 2, 100);
  Speichere();
  StoreVorgang({&angebot});
  // A mark behind the record: a reader that takes one field too many or too few does not find 4711
  // here.
  archive.StoreInt32(4711);

  Y_Archive stored(std::as_const(archive));
  Y_VkVorgang alt(workSpace.get());
  alt.LoadFromArchive(stored);
  ASSERT_EQ(stored.LoadInt32(), 4711) << GetMeldungen();
  EXPECT_EQ(alt.GetBezeichnung(L" "), L"Haus Garage");
  EXPECT_EQ(alt.GetGpId(), X_Id(Kunde));
  EXPECT_EQ(alt.GetGpIsoSprachCode(), L"en");
  EXPECT_EQ(alt.GetGpRegschema()->GetKid(), Ausland);
  EXPECT_EQ(alt.GetVersionsNr(), GetParam() < 27 ? 1 : 2);
  EXPECT_EQ(alt.GetMwstSettings().GetDefaultMWSTKeyID(), Stammdaten::Mwst19);
  EXPECT_TRUE(alt.GetGpRelationen().IsEmpty() && alt.GetRechnungsEmpfaenger().Anzahl() == 1);
  // The record says MultiGp from version 14 on, but in 14 and 15 the stored value must not be
  // taken over.
  EXPECT_EQ(alt.GetAbrechnungsArt().IstMultiGp(), GetParam() > 15);
  EXPECT_EQ(alt.HasProjectDir(), GetParam() >= 18 && GetParam() <= 22);
  ASSERT_EQ(alt.GetCountBelege(), 1);
  // 2 x 100 plus 19 % VAT is 238. The sum comes from the saved document, as the record has no
  // sums.
  EXPECT_EQ(alt.GetBeleg(angebot.GetKid())->GetBelegSumme(Mandant), Betrag(238));
  EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen();
}

TEST_P(AlteVersion, KnowsThatItsOrderWasBilled) {
  auto& auftrag = Neu<Y_Auftrag>();
  AddPosition(auftrag, 2, 100);
  const IBeleg& rechnung = Folge(L"Y_Rechnung", auftrag, &auftrag);
  Speichere();
  StoreVorgang({&auftrag, &rechnung});
  Y_VkVorgang alt(workSpace.get()), gebunden(workSpace.get());  // the second gets its documents by their ids alone
  alt.LoadFromArchive(archive);
  ASSERT_TRUE(gebunden.BindBeleg(auftrag.GetKid()) && gebunden.BindBeleg(rechnung.GetKid()));
  // Versions 4 to 7 know no kind of a document, so the answer must not depend on what the record
  // says about it.
  for (const Y_VkVorgang* einer : {&alt, &gebunden})
    EXPECT_TRUE(Y_VorgangManager::IsBelegInRechnungUebergeben(einer, auftrag.GetKid())) << GetMeldungen();
}

TEST_P(AlteVersion, AnObjectProcessWasAClassOfItsOwnWithAVersionByte) {
  const bool eigeneKlasse = GetParam() >= 14 && GetParam() <= 20;
  StoreVorgang({&SpeichereUndLade(Neu<Y_Angebot>())});
  // Only versions 14 to 20 have this byte behind the record. The reader must take it there and
  // must not look for it elsewhere, which the comparison of position and size shows.
  if (eigeneKlasse) archive.StoreUByte(1);
  Y_Archive stored(std::as_const(archive));
  const auto alt = Y_VKVorgangFactory::CreateObjectByClassName(workSpace.get(), L"y_objvorgang");
  alt->LoadFromArchive(stored);
  EXPECT_EQ(stored.CurrentPos(), stored.Bufsize());
  EXPECT_EQ(alt->ContainsHauptAuftrag(), eigeneKlasse);
}
// Range leaves out its end, so the versions 4 to 30 run.
INSTANTIATE_TEST_SUITE_P(Vorgang, AlteVersion, testing::Range(4, 31));

// After each test no message may be left over, so a reader that copes but complains fails too.
class AlteVorgaenge : public testing::Test, public TestVorgang {
  void TearDown() override { EXPECT_EQ(GetMeldungen(), ""); }
};

TEST_F(AlteVorgaenge, AReferenceReadsItsDocumentForWhatItsVersionDidNotKnow) {
  auto& angebot = Neu<Y_Angebot>();
  AddPosition(angebot, 2, 100);
  auto& auftrag = Folge<Y_Auftrag>(angebot);
  const auto& schein = Folge<Y_Lieferschein>(auftrag, &auftrag);
  Speichere();
  for (int version = 1; version <= 9; ++version) {
    SCOPED_TRACE(version);
    Y_Archive archive;
    Y_Fields f = Y_Fields::ToArchive(archive);
    // Writes the values from version erste on. The calls stand in the order of the archive, not in
    // that in which the fields were added.
    const auto seit = [&](int erste, auto... werte) {
      if (version >= erste) (f({}, werte), ...);
    };
    seit(1, std::uint8_t(version), schein.GetKid(), true, schein.GetBelegNummer());
    seit(7, Y_LStringW(L"ext"));
    seit(1, schein.GetBelegArt());
    seit(2, version < 9 ? Y_Kid_Set() : schein.GetVorgaengerBelegIds());  // not to be trusted at first
    seit(5, false);
    seit(4, false);
    seit(6, Kunde);
    seit(4, X_Id(auftrag.GetKid()));
    seit(3, schein.GetBAStatus());
    seit(2, schein.GetLieferStatus());
    seit(8, schein.GetVertragStatus());
    seit(2, schein.GetBetriebsStatus(), schein.GetUebernahmeStatus());
    seit(4, schein.GetAbrechnungsStatus());
    seit(9, 1);

    Y_Ref1To1Beleg ref(workSpace.get());
    ref.LoadFromArchive(archive);
    EXPECT_EQ(archive.CurrentPos(), archive.Bufsize());
    EXPECT_EQ(ref.GetBelegNummer(), L"B-3");
    EXPECT_TRUE(ref.IsBelegMyRefBeleg(auftrag.GetKid(), vorgang));
    // The id of the order is in the record from version 4 on. Before that, the question makes the
    // reference load its document.
    EXPECT_EQ(ref.IsRefObjectPresent(), version < 4);
    EXPECT_TRUE(ref.IsBelegMyVorgaengerBeleg(&auftrag));
    // The predecessors are usable from version 9 on, so versions 4 to 8 load the document at this
    // second question and 9 answers without it.
    EXPECT_EQ(ref.IsRefObjectPresent(), version < 9);
  }
}

TEST_F(AlteVorgaenge, EveryVersionOfTheItemIsRead) {
  AddPosition(Neu<Y_Angebot>(), 2, 100);
  Y_GpToGpRelationList relationen;
  for (int i = 0; i < 2; ++i) relationen.emplace_back().SetRelationType(Y_AtGpToGpRelationType::RechnungsEmpfaenger());
  for (int version = 1; version <= 4; ++version) {
    SCOPED_TRACE(version);
    Y_ExchangeItemClass item(L"vorgang");
    ASSERT_TRUE(vorgang->ToExchangeItem(&item));
    // The item is written as today and then turned back: it gets the old version, loses what that
    // version did not have, and receives the old entries below.
    item.AddVersionEntry(version, L"y_vkvorgang");
    item.ExtractItemAlive(L"rabeinst");
    item.ExtractItemAlive(L"gpzuordnungen");
    if (version < 2) item.ExtractItemAlive(L"nachtragstextliste");
    if (version < 3) item.ExtractItemAlive(L"rechnungsempfaenger");
    Y_Rabattschema().ToExchangeItem(&item.AddNew<Y_ExchangeItemClass>(L"rabattschema"));
    relationen.ToExchangeItem(&item.AddNew<Y_ExchangeItemSequence>(L"gpzuordnungen"));
    item.AddItem(L"projectdir", Y_LStringW(L"/projekte/V-9"));

    Y_VkVorgang alt(workSpace.get());
    ASSERT_TRUE(alt.FromExchangeItem(&item));
    // The same two relations under gpzuordnungen count as payers up to version 2 and as general
    // relations from 3 on.
    EXPECT_EQ(alt.GetRechnungsEmpfaenger().Anzahl(), version < 3 ? 2 : 0);
    EXPECT_EQ(alt.GetGpRelationen().Anzahl(), version < 3 ? 0 : 2);
    // The projectdir entry is there in each pass, but version 4 has to ignore it. The older ones
    // give the path with a slash at its end.
    EXPECT_EQ(alt.GetProjectDirFolder().GetFileName(), version < 4 ? Y_LStringW(L"/projekte/V-9/") : Y_LStringW());
    EXPECT_EQ(alt.GetRabattEinstellungen().GetKdRabBerechnungsArt(), Y_AtKdRabBerechnungsArt::QuendKundenRabatt());
    EXPECT_EQ((*alt.GetBelegIterator().begin())->GetBelegSumme(Mandant), Betrag(238));
  }
}
}  // namespace
