/*
 * Base fixture for tests that pass lines between documents and turn documents into bytes and back.
 * Messages gather in errors, and TearDown fails the test if one is left, so an expected message
 * has to be asked for through Gemeldet or Verweigert, which empty the list. Uebernehme moves
 * pieces of one line and hands geaendert to the takeover, while Bytes and Lade make the round trip
 * through an archive.
 */
#pragma once
#include "lumo/documents/YBelegFactory.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/status/YPosUebData.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YZuAbschlag.h"
#include "support/TestVorgang.h"

class Belege : public testing::Test, public TestVorgang {
 protected:
  using TestVorgang::TestVorgang;
  void TearDown() override { EXPECT_TRUE(errors.IsEmpty()) << GetMeldungen(); }
  testing::AssertionResult Gemeldet(const Y_LStringW& key) {  // and forgets all messages
    // The message texts go into the result before Clear, or a failure would have nothing to show.
    const auto result = testing::AssertionResult(errors.Has(key)) << GetMeldungen();
    errors.Clear();
    return result;
  }
  testing::AssertionResult Verweigert(bool answer) {
    // A refusal needs both the answer false and a message; false in silence fails too.
    const auto result = testing::AssertionResult(!answer && !errors.IsEmpty());
    errors.Clear();
    return result;
  }

  static Y_Termin Termin(const Y_Date& tag) {
    Y_Termin termin;
    termin.MoveStartTo(tag);
    return termin;
  }
  static IPositionEntry& Position(const IBeleg& beleg, int index = 0) {
    return *beleg.GetPositionsDaten()->pElement(index);
  }
  // The target decides which pieces are open: deliverable ones for a delivery note, creditable
  // ones for a credit note, otherwise transferable ones. First then cuts them down to the number
  // asked for.
  bool Uebernehme(IBeleg& ziel, IBeleg& quelle, int stueck, int index = 0) {
    Y_PosUebDataListe auftraege;
    const IPositionEntry& position = Position(quelle, index);
    const auto stuecke = ziel.IsLieferschein() ? position.GetLieferbareStk()
                         : ziel.IsGutschrift() ? position.GetGutschreibbareStk()
                                               : position.GetUebergebbareStk();
    auftraege.AddTail(std::make_unique<Y_PosUebData>(position.GetKid(), stuecke.First(stueck)));
    return ziel.UebernehmePositionenAusBeleg(&quelle, geaendert, auftraege);
  }
  void AddKundenRabatt(IBeleg& beleg) {  // 5 %
    auto zeile = Y_SumTabEntryFactory::CreateKundenRabattEntry(beleg.GetSummenDaten());
    Verlange(zeile->CopyFrom(YGetKundenRabattServer().GetEntry(Stammdaten::KundenRabatt)) &&
                 beleg.GetSummenDaten()->AppendEntry(std::move(zeile)) && beleg.AktualisiereAlles(),
             "discount");
  }
  static Y_Kid_Set Nachfolger(const IBeleg& beleg) {
    Y_Kid_Set belege;
    EXPECT_TRUE(beleg.GetUebNachfolgerBelegeIds(belege));
    return belege;
  }
  static Y_Kid_Set Ids(std::initializer_list<const IBeleg*> belege) {
    Y_Kid_Set ids;
    for (const IBeleg* beleg : belege) ids.Add(beleg->GetKid());
    return ids;
  }

  static std::string Bytes(const Y_Archive& archive) {
    return {reinterpret_cast<const char*>(archive.pBuffer()), std::size_t(archive.Bufsize())};
  }
  static std::string Bytes(const IBeleg& beleg) {
    Y_Archive archive;
    beleg.StoreToArchive(archive);
    return Bytes(archive);
  }
  std::unique_ptr<IBeleg> Lade(const Y_LStringW& className, const std::string& bytes, bool damaged = false) {
    Y_Archive archive;
    archive.StoreBytes(bytes.data(), int(bytes.size()));
    auto beleg = Y_BelegFactory::CreateBelegByClassName(vorgang, className);
    beleg->LoadFromArchive(archive);
    EXPECT_EQ(archive.IsDamaged(), damaged);
    // An undamaged archive must be read exactly to its end, so a field that is written but not
    // read back shows here. For a damaged one the position does not matter.
    EXPECT_TRUE(damaged || archive.CurrentPos() == archive.Bufsize());
    return beleg;
  }
  Y_ExchangeItemClass Item(const IBeleg& beleg) {
    Y_ExchangeItemClass item(beleg.LowerClassName());
    Verlange(beleg.ToExchangeItem(&item), "writing the item");
    return item;
  }

  Y_BelegListe geaendert;
};
