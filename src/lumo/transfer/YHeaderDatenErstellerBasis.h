#pragma once
#include "platform/trade/YVisitor.h"

// The lists of a header in their order: K(name in its operation, list, element). "Vetreter" is spelled so.
#define Y_HEADER_LISTEN(K)                                          \
  K(GpRelation, L"gprelationliste", L"gprelation")                  \
  K(VetreterRolle, L"vertreterrolleliste", L"vertreterrolle")       \
  K(Bearbeiter, L"bearbeiterliste", L"bearbeiter")                  \
  K(PosTextSchema, L"postextschemaliste", L"postextschema")         \
  K(BelegTextSchema, L"belegtextschemaliste", L"belegtextschema")   \
  K(RabGruppe, L"rabattgruppeliste", L"rabattgruppe")               \
  K(Artikel, L"vkartikelliste", L"vkartikel")                       \
  K(Anbauten, L"anbautenliste", L"anbaute")                         \
  K(Typen, L"typenliste", L"typ")                                   \
  K(Einheiten, L"einheitenliste", L"einheit")                       \
  K(WarenGruppen, L"warengruppeliste", L"warengruppe")              \
  K(ProviGruppen, L"provisionsgruppeliste", L"provisionsgruppe")    \
  K(ErloesKonto, L"erloeskontoliste", L"erloeskonto")               \
  K(FibuKostenstellen, L"fibukostenstellenliste", L"fibukostenstelle") \
  K(MwstKey, L"mwstkeyliste", L"mwstkey")                           \
  K(MwstRegSchemaKey, L"mwstregschemakeyliste", L"mwstregschemakey") \
  K(ArbeitsPlatz, L"arbeitsplatzliste", L"arbeitsplatz")            \
  K(KostenStellen, L"kostenstelleliste", L"kostenstelle")           \
  K(DbSchema, L"dbschemaliste", L"dbschema")                        \
  K(Land, L"landliste", L"land")                                    \
  K(Datengeber, L"datengeberliste", L"datengeber")                  \
  K(Text, L"textliste", L"text")                                    \
  K(Empfaenger, L"empfaengerliste", L"empfaenger")                  \
  K(EmpfaengerRegSchema, L"empfaengerregionalschemaliste", L"empfaengerregionalschema")

#define Y_LISTE(Name, Liste, Element) Name,
enum class Y_HeaderListe { Y_HEADER_LISTEN(Y_LISTE) };
#undef Y_LISTE
class Y_Verweise;

// Names in the header of transfer data every record of the master data that they refer to, once, by its key and its id
// here. The receiver finds his own by the keys.
class Y_HeaderDatenErstellerBasis : public Y_Visitor {
  Y_CLASSNAME(Y_HeaderDatenErstellerBasis)
  static constexpr int s_version = 5;
  Y_HeaderDatenErstellerBasis(Y_ExchangeItemClass& header, IWorkerThread* thread)
      : Y_Visitor(thread), m_header(header) {}
  explicit Y_HeaderDatenErstellerBasis(IWorkerThread* thread);  // with a header of its own, as yet without lists
  Y_HeaderDatenErstellerBasis(const Y_HeaderDatenErstellerBasis&) = delete;
  Y_ExchangeItemClass* GetExchangeData() { return &m_header; }
  const Y_ExchangeItemClass* GetExchangeData() const { return &m_header; }

 protected:
  bool InsertXSeqKeys();  // the version and the empty lists
  // The first id of a key stays. False: the header has no such list.
  bool AddKeyToList(const Y_LStringW& key, const Y_ID& kid, const Y_LStringW& element, const Y_LStringW& liste);
#define Y_ADD(Name, Liste, Element) \
  bool Add##Name##Ref(const Y_LStringW& key, const Y_ID& kid) { return AddKeyToList(key, kid, Element, Liste); }
  Y_HEADER_LISTEN(Y_ADD)
#undef Y_ADD
  Y_Verweise Verweise();  // adds each record that it meets; one that no server knows is passed over
  bool IsComplete() const { return m_complete; }  // all those have found their list, and all partners their number

 private:
  void AddName(Y_HeaderListe liste, const Y_ID& kid, const X_String& key);

  bool m_complete = true;
  std::set<std::pair<Y_HeaderListe, Y_ID>> m_genannt;
  const std::unique_ptr<Y_ExchangeItemClass> m_eigener;
  Y_ExchangeItemClass& m_header;
};
