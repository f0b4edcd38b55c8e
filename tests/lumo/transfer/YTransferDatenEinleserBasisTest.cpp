/*
 * Checks the comparison of incoming transfer data with the receiver's language, currency, decimal
 * places and partner number. Each case builds the data, validates it with a scripted user answer,
 * and then compares the verdict, the number of questions and the collected error keys.
 */
#include "lumo/transfer/YTransferDatenEinleserBasis.h"

#include "platform/calc/YTransferBelegHeader.h"
#include "support/RecordingScreenHost.h"

namespace {
class Einleser final : public Y_TransferDatenEinleserBasis {
  Y_CLASS(Einleser)
  Einleser() : Y_TransferDatenEinleserBasis(nullptr, nullptr) {}
};

TEST(YTransferDatenEinleserBasis, TheUserDecidesAboutOtherSettingsButNotAboutAnotherPartner) {
  // The value for "not asked" doubles as the expectation that no message appears.
  constexpr int ja = Y_Message::AntwortJa, nein = Y_Message::AntwortNein, ungefragt = 0;
  using Keys = std::vector<Y_LStringW>;
  const Y_LStringW waehrung = L"ERF_ERR_WAEHRUNG_MISMATCH";
  // Language and partner number match regardless of case, as "DE" and "k1" show, while "eur"
  // against "EUR" counts as a different currency. A refused question rejects the data, whereas a
  // wrong partner rejects it without asking, unless the header switches that check off.
  const struct {
    Y_LStringW sprache, waehrung;
    int stellen;
    Y_LStringW partner;
    bool partnerPruefen;
    int antwort;
    bool angenommen;
    Keys meldungen;
  } faelle[] = {{L"DE", L"EUR", 2, L"k1", true, ungefragt, true, {}},
                {L"de", L"eur", 2, L"K1", true, nein, false, {waehrung}},
                {L"en",
                 L"USD",
                 3,
                 L"K1",
                 true,
                 ja,
                 true,
                 {waehrung, L"ERF_ERR_WAEHRUNG_NK_MISMATCH", L"ERF_ERR_SPRACHCODE_MISMATCH"}},
                {L"de", L"EUR", 2, L"K2", true, ungefragt, false, {L"ERF_ERR_GP_MISMATCH"}},
                {L"de", L"EUR", 2, L"K2", false, ungefragt, true, {}}};
  const Y_BelegImportValidationContext empfaenger{L"K1", {L"de", {}, Y_Waehrung({.IsoCode = L"EUR"}), {}}};
  for (const auto& fall : faelle) {
    SCOPED_TRACE(&fall - faelle);
    RecordingScreenHost user;
    user.answer = fall.antwort;
    Y_ExchangeItemClass daten(L"daten");
    daten.AddItem(L"ma_isosprachcode", fall.sprache);
    daten.AddItem(L"ma_isocode", fall.waehrung);
    Y_TransferBelegHeader header;
    header.SetGpNummer(fall.partner);
    header.PartnerPruefen = fall.partnerPruefen;
    // Missing decimal places fail the validation in every case, even where all else matches. A
    // temporary reader is used so that its errors do not mix with those compared below.
    EXPECT_FALSE(Einleser().ValidateTransferData(&daten, header, empfaenger)) << "the places are missing";
    daten.AddItem(L"ma_nachkommastellen", fall.stellen);

    Einleser einleser;
    EXPECT_EQ(einleser.ValidateTransferData(&daten, header, empfaenger), fall.angenommen);
    // Several differences are put into a single question: the third case collects three keys but
    // shows one message.
    EXPECT_EQ(user.messages.size(), fall.antwort == ungefragt ? 0u : 1u);
    Keys meldungen;
    for (const Y_ErrorItem& meldung : einleser.GetError().ErrorItemListe()) meldungen.push_back(meldung.GetKey());
    // The comparison includes the order: currency, then decimal places, then language.
    EXPECT_EQ(meldungen, fall.meldungen);
  }
}
}  // namespace
