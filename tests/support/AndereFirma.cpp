/*
 * Sets up a second company by shifting the ids of the shared master data by a fixed distance. The
 * constructor first collects the ids to be shifted in m_fremde, then rewrites the records, wraps
 * the article and technique modules and stores a new process. All translation to the new ids goes
 * through Hier, which looks only at m_fremde, so an id must be in there before a record that
 * refers to it is moved. The wrapped modules still work with the old ids: requests are translated
 * back for them and their answers forward.
 */
#include "support/AndereFirma.h"

#include "../../examples/host/Artikel.h"
#include "lumo/postab/YVKVorgangFactory.h"
#include "platform/calc/IVorgabeZeiten.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YStammdaten.h"

namespace {
using Item = Y_ExchangeItemClass;
// 9100 becomes 59100. A shifted id must not itself be in m_fremde, or a second translation would
// shift it again.
constexpr std::int64_t s_abstand = 50000;

// Visits the item's own value first, then its children in depth. Null ids and values of other
// types are passed over. The path leaves out the root's name and starts with a dot, as in ".a.b".
void ForEachId(auto& item, const auto& besuche, const std::string& pfad = {}) {
  auto* const wert = item.GetExchangeValue();
  if (wert && wert->GetType() == AT_DataType::Id && !wert->IsNull()) besuche(*wert, pfad);
  if (auto* const node = item.GetExchangeNode())
    for (int i = 0; i < node->GetCount(); ++i)
      ForEachId(*node->GetItemByIdx(i), besuche, pfad + "." + node->GetItemByIdx(i)->GetName().ToUtf8());
}
}  // namespace

// A module of the example host, which speaks in the ids of this company
class AndereFirma::Modul final : public IForeignServiceProvider {
 public:
  // The company is held by reference and must outlive the module.
  Modul(const AndereFirma& firma, std::unique_ptr<IForeignServiceProvider> modul)
      : m_firma(firma), m_modul(std::move(modul)) {}
  bool Init(const Y_LStringW&, Y_Error&) override { return true; }
  bool GetReport(const Item&, IWorkSpace*, Y_Report&, Y_Error&) override { return false; }

  bool ProcessService(const Y_LStringW& service, const Item& request, Y_ExchangeContainerInfo* info,
                      IWorkSpace* workSpace, Y_ServiceResult& result, Y_Error& error) override {
    // Reported without breaking off, so the request still gets its answer.
    for (const std::string& ort : m_firma.FremdeIds(request))
      ADD_FAILURE() << service.ToUtf8() << " is asked with an id of the other company in " << ort;
    // The request is const, so the ids are translated back in a copy.
    const auto anfrage = request.CreateCopy();
    ForEachId(*anfrage, [&](Y_ExchangeValue& wert, const std::string&) {
      // 59100 gives 9100, which is in m_fremde, and is replaced. A fixed id such as 5 gives
      // -49995, which is not, and stays.
      const Y_ID dort(wert.GetKidValue().ToInt64() - s_abstand);
      if (m_firma.m_fremde.contains(dort)) wert.FromString(dort.ToString());
    });
    if (!m_modul->ProcessService(service, *YItemClass(anfrage.get()), info, workSpace, result, error)) return false;
    m_firma.Uebersetze(*result.answer);
    return true;
  }

 private:
  const AndereFirma& m_firma;
  const std::unique_ptr<IForeignServiceProvider> m_modul;
};

void AndereFirma::Verschiebe(auto& server) {
  const auto liste = server.GetListe();
  // The pointers are copied first, because the loop deletes and saves in the server that it walks
  // through.
  for (const auto* alt : std::vector(liste.begin(), liste.end())) {
    auto satz = *alt;
    Item item(L"satz");
    // The way through an exchange item lets Uebersetze reach the id fields of a record without
    // knowing its type.
    Verlange(satz.ToExchangeItem(&item), "writing a record");
    Uebersetze(item);
    Verlange(satz.FromExchangeItem(&item), "reading a record");
    satz.SetKid(Hier(alt->GetKid()));
    // Deleting has to come first: a record that keeps its id would otherwise be removed right
    // after it was saved.
    Verlange(server.Delete(alt->GetKid(), NoError()) && server.Save(satz, NoError()), "moving a record");
  }
}

AndereFirma::AndereFirma()
    : m_fremde{Kunde,
               Lieferant,
               Vertreter,
               Technik::Fenster,
               Technik::Festfeld,
               Technik::Haustuer,
               Technik::Rollladen,
               Stammdaten::RabattArtikel} {
  // Article ids are taken as consecutive. The first one without data ends the loop.
  for (std::int64_t artikel = Artikel::Griff.ToInt64(); Artikel::CreateDaten(Y_ID(artikel)); ++artikel)
    m_fremde.emplace(artikel);
  // Two passes: the ids of all these servers are collected before the first record moves. In a
  // single pass, a record of the first server would keep its old reference to one of the last.
  const auto verschiebe = [&](auto&... server) {
    (std::ranges::for_each(server.GetListe(), [&](const auto* satz) { m_fremde.insert(satz->GetKid()); }), ...);

    (Verschiebe(server), ...);
  };
  verschiebe(YGetMWSTKeySystemServer(), YGetWarenGruppenServer(), YGetRabattGruppenServer(), YGetErloesKontenServer(),
             YGetFIBUKostenStelleServer(), YGetKostenStellenServer(), YGetVorgabeZeitenServer(),
             YGetVertriebsGebietServer(), YGetLandServer(), YGetRegionalschemaServer());
  Verschiebe(YGetMandantenServer());  // these keep their ids, and refer to the new ones
  Verschiebe(YGetKalkSchemaServer());
  Verschiebe(YGetRabattSchemaServer());
  services.SetModul(L"stocksvc", std::make_unique<Modul>(*this, Artikel::CreateModul()));
  services.SetModul(L"inputsvc", std::make_unique<Modul>(*this, Technik::CreateModul()));

  // Created after the move, so that the partner and regional scheme it names already carry the new
  // ids.
  auto neu = Y_VKVorgangFactory::CreateVorgang(workSpace.get());
  Verlange(neu && neu->SetGpData(CreatePartnerDaten(Hier(Kunde), L"K-100", Hier(Stammdaten::Inland)), NoError()),
           "new process");
  neu->SetVorgangsNummer(L"W-9");
  vorgang = workSpace->Insert(neu);
  Verlange(vorgang, "storing the new process");
}

Y_ID AndereFirma::Hier(const Y_ID& kid) const { return m_fremde.contains(kid) ? Y_ID(kid.ToInt64() + s_abstand) : kid; }

void AndereFirma::Uebersetze(Y_ExchangeItem& item) const {
  ForEachId(item,
            [&](Y_ExchangeValue& wert, const std::string&) { wert.FromString(Hier(wert.GetKidValue()).ToString()); });
}

// Elements of a list that share a name share a path too, so a place is named once however often it
// occurs.
std::set<std::string> AndereFirma::FremdeIds(const Y_ExchangeItem& item) const {
  std::set<std::string> orte;
  ForEachId(item, [&](const Y_ExchangeValue& wert, const std::string& pfad) {
    if (m_fremde.contains(wert.GetKidValue())) orte.insert(pfad);
  });
  return orte;
}

void AndereFirma::OrdneZu(Item& header) const {
  for (const auto& liste : header)
    if (const auto* saetze = liste->GetExchangeStringKeySequence())
      for (const auto& element : *saetze) {
        Item& satz = *YItemClass(element.get());
        // Each record in the lists must bring its lumo_refid, which is read without a check.
        satz.AddItem(L"lumo_refidnew", Hier(satz.GetItemValue(L"lumo_refid")->GetKidValue()));
      }
  header.AddItem(L"kunden_idnew", Hier(Kunde));
  header.AddItem(L"mandantenregionalschemaid", Hier(Stammdaten::Inland));
  header.AddItem(L"kundenregionalschemaid", Hier(Stammdaten::Inland));
  header.AddItem(L"vertriebsgebiet_idnew", Hier(Stammdaten::Sueden));
}
