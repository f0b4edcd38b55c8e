// Messages and queries: what the partner module contributes, and how a stored query comes back.
#include "platform/trade/YMsgConnection.h"

#include "platform/core/YArchive.h"
#include "platform/trade/YAnschrift.h"
#include "platform/trade/YGpToGpRelation.h"
#include "platform/trade/YQuendQuery.h"
#include "support/TestServices.h"

namespace {
class Ersteller : public Y_MsgConnectionListErsteller {
 public:
  // Phone as the wanted kind lets mobile numbers through as well, but no e-mail addresses.
  Ersteller() : Y_MsgConnectionListErsteller(nullptr) { m_art = Y_AtVerbindungsArt::Phone(); }
  using Y_MsgConnectionListErsteller::AddGpConnections;
  using Y_MsgConnectionListErsteller::AddRelatedGpConnections;
  const Y_MsgConnectionListe& GetConnections() const { return m_connections; }
};

TEST(YMsgConnectionListErsteller, ListsEachNumberOnce) {
  Y_ItKontaktListe kontakte;
  kontakte.AddTail(Y_ItKontakt(Y_AtVerbindungsArt::EMail(), L"maier@example.org"));
  kontakte.AddTail(Y_ItKontakt(Y_AtVerbindungsArt::Mobil(), L"0171 1"));
  Y_GpToGpRelation architekt;
  architekt.SetGpItKontaktListe(kontakte);
  architekt.SetGpIdentnummer(L"A7");
  Y_GpToGpRelationList relationen;
  relationen.AddGpToGpRelation(architekt);

  TestServices services;
  services.Set(L"partysvc", L"$get_itkontakte", [&](const auto&, Y_ServiceResult& result, Y_Error&) {
    // Runs when the service is called, not here. The phone number joins the contacts at that
    // moment, so the answer holds an e-mail address, a mobile number and a phone number.
    kontakte.AddTail(Y_ItKontakt(Y_AtVerbindungsArt::Phone(), L"0711 2"));
    result.answer = std::make_unique<Y_ExchangeItemClass>(L"gp");
    result.answer->AddItem(L"gp_nr", L"10023");
    Y_Anschrift anschrift;
    anschrift.SetName(L"Maier");
    anschrift.SetOrt(L"Ulm");
    // The answer is complete only if both the address and the contacts could be written; a failure
    // of the first skips the second.
    return anschrift.ToExchangeItem(&result.answer->AddNew<Y_ExchangeItemClass>(L"anschrift")) &&
           kontakte.ToExchangeItem(&result.answer->AddNew<Y_ExchangeItemSequence>(L"itkontakte"));
  });
  TestServiceCallProcessor gateway;
  Ersteller ersteller;
  // The order decides the labels: the mobile number is first listed here under A7, and when the
  // partner's answer brings it again it is skipped. What the answer adds is 0711 2.
  EXPECT_TRUE(ersteller.AddRelatedGpConnections(relationen, Y_AtQuendIdentity::Vorgang()));
  // A partner id that was never set is refused.
  EXPECT_FALSE(ersteller.AddGpConnections(Y_ID(), gateway));
  EXPECT_TRUE(ersteller.AddGpConnections(Y_ID(5), gateway));
  ASSERT_EQ(ersteller.GetConnections().Anzahl(), 2);
  EXPECT_EQ(ersteller.GetConnections()[0].GetBezeichnung(), L"A7");
  EXPECT_EQ(ersteller.GetConnections()[1].GetKontakt().GetWert(), L"0711 2");
  // The label joins number, name and town from the answer. The related partner had just a number,
  // so its label is A7 alone.
  EXPECT_EQ(ersteller.GetConnections()[1].GetBezeichnung(), L"10023, Maier, Ulm");
}

TEST(YMsgConnectionListErsteller, NeedsNoAddressOfAPartnerWhoHasNone) {
  TestServices services;
  services.Set(L"partysvc", L"$get_itkontakte", [&](const auto&, Y_ServiceResult& result, Y_Error&) {
    // The answer has neither number nor address nor contacts. That counts as success and must not
    // raise a message.
    result.answer = std::make_unique<Y_ExchangeItemClass>(L"gp");
    return true;
  });
  TestServiceCallProcessor gateway;
  Y_Error meldungen;
  // Has to be in place before the call, so that messages raised by it land in meldungen.
  const Y_ErrorHandlerCookie cookie(meldungen);
  EXPECT_TRUE(Ersteller().AddGpConnections(Y_ID(5), gateway));
  EXPECT_TRUE(meldungen.IsEmpty()) << meldungen.ToString().ToUtf8();
}

TEST(YQuendQueryFactory, BringsBackStoredQueries) {
  Y_QuendServiceQuery query;
  query.SetKey(L"ABRECHNUNG");
  query.SetServiceName(L"vorgang_abrechnung");
  query.SetQueryStartDate(Y_Date(2024, 1, 1));
  // The same data is stored twice, once under its real class name and once under one that the
  // factory does not know.
  for (const Y_LStringW& className : {query.ClassName(), Y_LStringW(L"Y_Unbekannt")}) {
    Y_Archive archive;
    // The name stands in front of the data, because the factory needs it to choose the class that
    // then reads the rest.
    className.StoreToArchive(archive);
    query.StoreToArchive(archive);
    archive.Reset();
    Y_ExchangeItemClass item(L"abfrage");
    // Written in lower case, so finding the class by the name in an item must not depend on case.
    item.AddItem(L"query_classname", className.ToLower());
    query.ToExchangeItem(&item.AddNew<Y_ExchangeItemClass>(L"query_data"));
    const bool bekannt = className == query.ClassName();
    const auto ausArchiv = Y_QuendQueryFactory::CreateFromArchive(archive);
    const auto ausItem = Y_QuendQueryFactory::CreateFromXCont(item);
    // For the unknown name the pointer is null; it is tested before it is followed, and the result
    // false then equals bekannt.
    EXPECT_EQ(ausArchiv && *ausArchiv == query, bekannt);
    // An unknown class name marks the archive as damaged, a known one does not.
    EXPECT_NE(archive.IsDamaged(), bekannt);
    EXPECT_EQ(ausItem && *ausItem == query, bekannt);
  }
}
}  // namespace
