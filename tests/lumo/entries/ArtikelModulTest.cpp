// An article module that does not answer, or answers nonsense
#include "EntryFixture.h"
#include "lumo/checkers/YBelegPruefer.h"
#include "lumo/evaluation/YPosTabAuswertungsAktualisierer.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "platform/calc/YAtArtikelPreisBasis.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YAtPresence.h"

namespace {
// Sets up made-up answers of the article service and watches what entries make of them.
// SetTabellenPreis and SetEinzelPreis build a good answer, and a Verderbe may spoil it before it
// is returned. The tests then measure, fill or renew an entry and check price, total, stored bytes
// or messages. An answer stays in force until the same service is set again, so the order of these
// calls matters within a test.
class ArticleModule : public EntryFixture {
 protected:
  using Verderbe = std::function<void(std::unique_ptr<Item>&)>;
  // Without an answer object the service reports failure, see the return value in Antworte.
  static void Schweige(std::unique_ptr<Item>& antwort) { antwort = nullptr; }
  static void Leere(std::unique_ptr<Item>& antwort) { antwort = std::make_unique<Item>(L"service_data"); }
  static Verderbe Ohne(Y_LStringW key) {
    // key is copied because the function is called after Ohne has returned. What ExtractItemAlive
    // hands over is dropped, so the item is gone from the answer.
    return [key](auto& antwort) { antwort->ExtractItemAlive(key); };
  }
  static Verderbe MitUnsinn(Y_LStringW key, Y_LStringW unter = {}) {
    // Without unter the nonsense replaces a value of the answer itself, otherwise one inside the
    // item of that name.
    return [=](auto& antwort) {
      (unter.IsEmpty() ? antwort.get() : antwort->GetItemClass(unter))->SetItem(key, L"Unsinn");
    };
  }

  ArticleModule() {
    // Nennt looks for the names of entries in the log, and these need the loaded texts.
    Verlange(YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError()), "the texts that name entries");
    SetAntwort(L"stocksvc", L"$preistab_text",
               [](const Item&, Item& antwort) { antwort.AddNew<Y_ExchangeItemSequence>(L"preistab_drucktext"); });
    SetTabellenPreis(80);
  }
  void Antworte(const Y_LStringW& service, std::function<std::unique_ptr<Item>(const Item&)> create,
                Verderbe verderbe) {
    services.Set(L"stocksvc", service, [=](const Item& anfrage, Y_ServiceResult& result, Y_Error&) {
      result.answer = create(anfrage);
      if (verderbe) verderbe(result.answer);
      return result.answer != nullptr;
    });
  }
  void SetTabellenPreis(double preis, Verderbe verderbe = {}) {
    const auto create = [preis](const Item&) {
      auto antwort = std::make_unique<Item>(L"service_data");
      for (const Y_LStringW& key : Y_String_Array{L"lppreis", L"ekpreis", L"vkpreis"})
        antwort->AddItem(key, Betrag(preis));
      return antwort;
    };
    Antworte(L"$preistab_preis", create, verderbe);
  }
  void SetEinzelPreis(double preis, Verderbe verderbe = {}) {  // of every article
    const auto create = [preis](const Item& anfrage) {
      // The answer is made for the id in the request, so one setting serves entries of different
      // articles.
      auto antwort = Artikel::CreateDaten(anfrage.GetItemValue(L"id")->Get<X_Id>().ToKid());
      antwort->GetItemClass(L"artikeleinzelpreis")->SetItem(L"vkpreis", Betrag(preis));
      return antwort;
    };
    Antworte(L"$renew_artikelentry", create, verderbe);
    Antworte(L"$renew_zubehoerentry", create, verderbe);
  }
  bool Erneuere(IPosTabEntry& entry) {
    // Emptied first, so that Nennt sees only messages of this run.
    log = {};
    return Y_PosTabAuswertungsAktualisierer(Y_AuswertungsVisitorBasis::RenewAllMode(), nullptr).DoWork(&entry, log);
  }
  bool Nennt(const IPosTabEntry& entry) const {
    const std::string name = Y_LumoHelper::GetPosTabEntryIdentification(&entry, false).ToUtf8();
    return log.GetNbrOfErrors() > 0 && Text(log).find(name) != std::string::npos;
  }
  static X_Blob Stand(const IPosTabEntry& entry) {
    // The entries of the whole table are worked out before one is stored; otherwise a value first
    // worked out between two calls could make equal entries differ in their bytes.
    Y_LumoVisitorHelper::ForEachEntry(*entry.GetPosTab(), [](IPosTabEntry& each) {
      LangText(each);  // what is worked out on demand
      Preis(each);
      return true;
    });
    const Y_ArchiveRef archive = std::make_unique<Y_Archive>();
    entry.StoreToArchive(*archive);
    return archive;
  }

  Y_ErrorLog log;
};

TEST_F(ArticleModule, AnAccessoryIsRefusedForAMachiningThatCannotBeReadButNotForNone) {
  const auto daten = Artikel::CreateDaten(Artikel::Griff);
  daten->GetItem(L"banweisungliste")
      ->GetExchangeItemSequence()
      ->AddNew<Y_ExchangeItemClass>(Y_ArtikelBAnweisung::StaticLowerClassName())
      .SetItem(L"id", L"Unsinn");
  EXPECT_FALSE(Make<Y_ZubehoerEntry>(&AddArtikel())->SetPosTabEntryData(*daten, log));
  EXPECT_TRUE(Has(log, L"YCORE_ERR_XVALUE_FORMAT"));
  daten->SetItem(L"banweisungliste", Y_ID());
  EXPECT_TRUE(Make<Y_ZubehoerEntry>(&AddArtikel())->SetPosTabEntryData(*daten, log));
}

TEST_F(ArticleModule, ACompanyMayCountPiecesInAUnitOfItsOwn) {
  auto& einheiten = YGetEinheitenServer();
  // A copy, as the original is deleted below while this one is saved with id 20.
  IEinheit stueck = *einheiten.GetEntry(Stammdaten::Stueck);
  stueck.SetKid(Y_ID(20));
  const auto fuelle = [&](Y_ArtikelEntry& griff) {
    const auto daten = Artikel::CreateDaten(Artikel::Griff);
    daten->SetItem(L"kid_einheit", Y_ID(20));
    // The unit stands both in the article and in its first dimension, and both are made to name
    // the new one.
    daten->GetItemSequence(L"artikeldimliste")->GetItemClassByIdx(0)->SetItem(L"kid_einheit", Y_ID(20));
    return griff.SetPosTabEntryData(*daten, log);
  };
  Y_ArtikelEntry ohne(Y_ID(1), posTab), griff(Y_ID(2), posTab);
  ASSERT_TRUE(einheiten.Delete(Stammdaten::Stueck, NoError()));
  // At this point Stueck is deleted and unit 20 not yet saved, so the article is refused; after
  // Save the same data pass.
  EXPECT_FALSE(fuelle(ohne));
  EXPECT_GT(log.GetNbrOfErrors(), 0);
  ASSERT_TRUE(einheiten.Save(stueck, NoError()));
  EXPECT_TRUE(fuelle(griff)) << Text(log);
  errors.Clear();
}

TEST_F(ArticleModule, WithoutAUsableAnswerTheErrorNamesTheEntryAndItsOldDataStand) {
  Y_ArtikelEntry& position = AddArtikel(Artikel::Rosette, 2);
  Y_ZubehoerEntry& zubehoer = AddZubehoer(AddArtikel(Artikel::Griff), Artikel::Schlossgriff);
  // A position, an accessory, the line below that accessory and a sum line, so each case meets
  // four entries of different standing.
  IPosTabEntry* const entries[] = {&position, &zubehoer, zubehoer.GetFolgeZubehoerListe()->pElement(0),
                                   &AddSumme(AddZubehoer(position, Artikel::Griff))};
  const Verderbe faelle[] = {Schweige,
                             Leere,
                             Ohne(L"artikeleinzelpreis"),
                             MitUnsinn(L"artikeleinzelpreis"),
                             MitUnsinn(L"vkpreis", L"artikeleinzelpreis"),
                             MitUnsinn(L"vk_presence"),
                             [](auto& antwort) { antwort->SetItem(L"vk_presence", Y_AtPresence::Deleted().Get()); }};
  ASSERT_EQ(Summe(), 79.90);  // 2 x (2.40 + 12.50) + 12.50 + 37.60
  for (const Verderbe& verderbe : faelle)
    for (IPosTabEntry* entry : entries) {
      SCOPED_TRACE(std::to_string(&verderbe - faelle) + " " + entry->ClassName().ToUtf8());
      const X_Blob vorher = Stand(*entry);
      // If an answer were taken over in part, the price of 3 or other changed data would show in
      // the total or in Stand.
      SetEinzelPreis(3, verderbe);
      EXPECT_FALSE(Erneuere(*entry));
      EXPECT_TRUE(Nennt(*entry)) << Text(log);
      EXPECT_EQ(Summe(), 79.90);
      EXPECT_TRUE(Stand(*entry) == vorher);
    }

  // The counter-check: with a complete answer the same renewal goes through, so the refusals above
  // came from the spoiled answers.
  SetEinzelPreis(3);
  EXPECT_TRUE(Erneuere(position)) << Text(log);
  EXPECT_EQ(Preis(position), 3);
}

TEST_F(ArticleModule, WithoutAPriceFromItsTableAnArticleKeepsItsOwnAndIsListedByTheCheck) {
  Y_ArtikelEntry& gitter = AddArtikel(Artikel::Insektenschutz);
  const Verderbe ohnePreis = [](auto& antwort) {  // a cell of the table that nobody has filled
    for (const Y_LStringW& key : Y_String_Array{L"lppreis", L"ekpreis", L"vkpreis"})
      antwort->SetItem(key, X_Currency());
  };
  const Verderbe ohneVkPreis = [](auto& antwort) { antwort->SetItem(L"vkpreis", X_Currency()); };
  const Verderbe faelle[] = {Schweige, Leere, MitUnsinn(L"vkpreis"), ohnePreis, ohneVkPreis};
  for (const Verderbe& verderbe : faelle) {
    SCOPED_TRACE(&verderbe - faelle);
    // Back to a valid state for each case, since the one before left the entry with an error.
    SetTabellenPreis(80);
    SetMasse(gitter, 500, 500);
    ASSERT_TRUE(gitter.GetCauseInValid().HasNoError());

    SetTabellenPreis(110, verderbe);
    SetMasse(gitter, 1500, 1000);
    // The new size asks for a price but the answer is unusable, so the old 80 stays and the entry
    // is marked instead.
    EXPECT_EQ(Summe(), 80);
    EXPECT_GT(gitter.GetCauseInValid().GetErrorLevel(), 0);
    log = {};
    // DoWork is true although it finds something; the findings are in log.
    ASSERT_TRUE(Y_BelegPruefer(nullptr).DoWork(beleg, log));
    EXPECT_TRUE(Nennt(gitter)) << Text(log);
  }
}

TEST_F(ArticleModule, APriceOfAnyKindOutlivesARenewalWithoutAnAnswerAndCountsInFullWhenItComesLate) {
  using Art = Y_AtArtikelPreisBasis;
  const auto antworte = [&](const Verderbe& verderbe) {
    Antworte(
        L"$renew_artikelentry", [](const Item&) { return Artikel::CreateDaten(Artikel::Insektenschutz); }, verderbe);
  };
  for (const Art& art :
       {Art::VKPreis(), Art::Handeingabe(), Art::EKPreis(), Art::VKPreisTeilKalk(), Art::Kalkulation()}) {
    SCOPED_TRACE(art.Get().ToUtf8());
    const auto add = [&]() -> IPositionEntry& {
      const auto daten = Artikel::CreateDaten(Artikel::Insektenschutz);
      daten->SetItem(L"preisbasis", art.Get());
      daten->GetItemClass(L"artikelpreistabelle")->SetItem(L"verschnittsatz", 10.0);
      return Add(Fill<Y_ArtikelEntry>(posTab, *daten));
    };
    SetTabellenPreis(80);
    IPositionEntry& gitter = add();
    const double preis = Preis(gitter);
    EXPECT_EQ(preis, art == Art::Kalkulation() ? 128.31 : 80);
    ASSERT_TRUE(gitter.GetCauseInValid().HasNoError());

    // From here on the price table is silent while the article itself still answers.
    SetTabellenPreis(80, Schweige);
    for (const Verderbe& verderbe : {Verderbe(), Ohne(L"preisbasis")}) {  // that of the record, and that of the line
      antworte(verderbe);
      // The renewal counts as done even so; the missing table price shows in GetCauseInValid.
      EXPECT_TRUE(Erneuere(gitter)) << Text(log);
      EXPECT_GT(gitter.GetCauseInValid().GetErrorLevel(), 0);
      EXPECT_EQ(Preis(gitter), preis);
      EXPECT_EQ(gitter.GetPreisBasis(), art);
    }
    IPositionEntry& neues = add();
    // Added while the table is silent, the line has no earlier price to keep and stands at 0. The
    // next measuring fetches it and has to give the full amount, 128.31 for Kalkulation and 80 for
    // the others.
    EXPECT_EQ(Preis(neues), 0);
    SetTabellenPreis(80);
    SetMasse(neues, 900, 900);
    EXPECT_EQ(Preis(neues), preis);
  }
  errors.Clear();
}

TEST_F(ArticleModule, AnAccessoryWithoutItsPriceGetsItWhenItsPositionIsMeasuredAgain) {
  Y_ArtikelEntry& fenster = AddArtikel(Artikel::Insektenschutz);
  const Y_ZubehoerEntry& gitter = AddZubehoer(fenster, Artikel::Insektenschutz);
  SetTabellenPreis(110, Schweige);
  SetMasse(fenster, 1500, 1000);
  EXPECT_EQ(Preis(gitter), 80);
  EXPECT_TRUE(errors.Has(Y_LumoHelper::GetPosTabEntryIdentification(&gitter, false))) << "of which window";

  SetTabellenPreis(110);
  // Even without a change of size the price must be asked for again, or the accessory would stay
  // at 80.
  SetMasse(fenster, 1500, 1000);  // to the same
  EXPECT_EQ(Preis(gitter), 110);
  errors.Clear();
}

TEST_F(ArticleModule, APriceTableThatIsNoneIsRefused) {
  Y_ArtikelEntry& griff = AddArtikel(Artikel::Griff);
  const Verderbe faelle[] = {MitUnsinn(L"preistabelle_preistab_as_blob", L"artikelpreistabelle"),
                             MitUnsinn(L"artikelpreistabelle"), Ohne(L"artikelpreistabelle")};
  for (const Verderbe& verderbe : faelle) {
    SCOPED_TRACE(&verderbe - faelle);
    // Made anew for each case, because verderbe changes the data in place.
    auto daten = Artikel::CreateDaten(Artikel::Insektenschutz);
    verderbe(daten);
    const std::unique_ptr<IPosTabEntry> entries[] = {Make<Y_ArtikelEntry>(posTab), Make<Y_ZubehoerEntry>(&griff)};
    for (const auto& entry : entries) {
      log = {};
      EXPECT_FALSE(entry->SetPosTabEntryData(*daten, log));
      EXPECT_GT(log.GetNbrOfErrors(), 0) << "the user has to know why";
    }
  }
}
}  // namespace
