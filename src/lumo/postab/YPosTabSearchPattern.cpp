/*
 * Turns two kinds of search pattern, by article and by position, into queries on the position
 * table, and resets, copies and archives those patterns. CreateQueryObject() hands a fresh
 * Kriterien to the pattern's own AddKriterien(), which adds the criteria common to both kinds
 * through AddKopf() and then its own. Finish() yields the query, or null where an id could not be
 * resolved. The archive side runs apart from this: Fields() checks the version before it touches
 * the pattern's members.
 */
#include "lumo/postab/YPosTabArtSearchPattern.h"
#include "lumo/postab/YPosTabPosSearchPattern.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/YStammdaten.h"

namespace {

// False: one that cannot be read, which is reported.
bool PatternVersion(Y_Fields& f, const Y_LStringW& className, int current) {
  constexpr int lowest = 4;
  const int version = f.Version(className, current);
  // 4 passes and 3 is refused with a message. Zero or less is refused without one, because the
  // return below stops before the report; Fail() has been called in both cases.
  if (version >= lowest) return true;
  f.Fail();
  return version > 0 && YReportError(L"YCORE_ERR_ARCHIVE_VERSION", {className, MakeString(version), MakeString(lowest),
                                                                    MakeString(current), L"YPosTabSearchPattern"});
}

}  // namespace

// The query while it is put together from the criteria that are set.
class Y_PosTabSearchPattern::Kriterien {
 public:
  template <class T>
  void Add(const Y_LStringW& marke, const X_DataType<T>& wert,
           Y_Query::AT_CompareOperation operation = Y_Query::CompareEqual) {
    if (wert.IsNull()) return;
    Y_FieldValue value;
    value.Set(wert.GetValue());
    Y_QueryObjectEntry entry(marke);
    entry.SetValue(value);
    entry.SetCompareOperation(operation);
    // The first entry has nothing to be joined to, so the combination starts with the second. With
    // a position number and a section set, the number goes in plain and the section carries the 1.
    if (m_verknuepft && !m_query->GetEntries().IsEmpty()) entry.SetCombination(1);
    m_query->AddEntry(entry);
  }

  // Master data are held as ids in the pattern but compared by their short names in the query, so
  // the id is resolved here, when the query is built.
  template <class Server>
  void AddStamm(const Y_LStringW& marke, const X_Id& kid, const Server& server) {
    if (kid.IsNull()) return;
    // This id stands for a missing assignment and not for a record, so it is handled before the
    // lookup and does not depend on what the server knows.
    if (kid.GetValue() == Y_KidFactory::GetKidKeinenEintrag()) return Add(marke, X_String(Y_LStringW()));
    // An unknown id must not simply drop its criterion: the search would then find more than was
    // asked for. It is noted, and Finish() gives up the whole query.
    if (const Y_Stammsatz* const satz = server.GetEntry(kid.GetValue())) Add(marke, X_String(satz->GetKurzBez()));
    else m_unbekannt = true;
  }

  void AddKopf(const Y_PosTabSearchPattern& pattern) {
    Add(L"POSNUMMER", pattern.GetPosNbr());
    Add(L"ARTIKELNR", pattern.GetArtikelNr());
    Add(Pfad(L"POSITIONSART", L"POSITIONSARTKEY"), pattern.GetPosArt());
    Add(L"POSITIONSTYP", pattern.GetPosTyp());
  }

  // Joins two names to a key path with the separator that Y_FieldContainer prescribes; the
  // criteria that lie below another object are addressed this way.
  static Y_LStringW Pfad(const Y_LStringW& kopf, const Y_LStringW& rest) {
    return kopf + Y_FieldContainer::GetSeparatorForKeyPath() + rest;
  }

  void NameVerknuepfung() { m_verknuepft = true; }  // hosts are told of the "and" that joins all anyway

  // To be called once, at the end, since it moves the query out. The unknown id is tested first:
  // were it the sole criterion, the query would be empty and the next step would turn it into a
  // search for everything.
  std::unique_ptr<Y_PosTabQueryObj> Finish() {
    if (m_unbekannt) return nullptr;
    // With no criterion set, one entry that accepts any article number is put in, so the query
    // that is returned has at least one entry.
    if (m_query->GetEntries().IsEmpty()) {
      static const Y_QueryObjectEntry alle = [] {  // of a local one, g++ 12 takes the empty value for uninitialised
        Y_QueryObjectEntry entry(L"ARTIKELNR");
        entry.SetCompareOperation(Y_Query::CompareAny);
        return entry;
      }();
      m_query->AddEntry(alle);
    }
    return std::move(m_query);
  }

 private:
  std::unique_ptr<Y_PosTabQueryObj> m_query = std::make_unique<Y_PosTabQueryObj>();
  bool m_verknuepft = false, m_unbekannt = false;
};

std::unique_ptr<Y_PosTabQueryObj> Y_PosTabSearchPattern::CreateQueryObject() const {
  Kriterien kriterien;
  AddKriterien(kriterien);
  return kriterien.Finish();
}

namespace {
template <class Pattern>
void ResetPattern(Pattern& pattern) {  // all but its name
  // Assigning a newly built pattern takes every member back to its initial value, so a field added
  // later needs no line here. The name has to be put into the new one before the assignment
  // overwrites the old.
  Pattern leer;
  leer.SetName(pattern.GetName());
  pattern = leer;
}
template <class Pattern>
void CopyPattern(Pattern& pattern, const ISearchPattern& other) {  // nothing: another kind
  // The cast looks at the real type of the other pattern, so an article pattern given to a
  // position pattern leaves that one as it was.
  if (const auto* const gleichartig = dynamic_cast<const Pattern*>(&other)) pattern = *gleichartig;
}
}  // namespace

void Y_PosTabArtSearchPattern::Reset() { ResetPattern(*this); }
void Y_PosTabArtSearchPattern::CopyFrom(const ISearchPattern& other) { CopyPattern(*this, other); }
std::unique_ptr<ISearchPattern> Y_PosTabArtSearchPattern::CreateCopy() const {
  return std::make_unique<Y_PosTabArtSearchPattern>(*this);
}
void Y_PosTabPosSearchPattern::Reset() { ResetPattern(*this); }
void Y_PosTabPosSearchPattern::CopyFrom(const ISearchPattern& other) { CopyPattern(*this, other); }
std::unique_ptr<ISearchPattern> Y_PosTabPosSearchPattern::CreateCopy() const {
  return std::make_unique<Y_PosTabPosSearchPattern>(*this);
}

// ---- By article

void Y_PosTabArtSearchPattern::SetPreisBasis(const X_String& key, Y_Query::AT_CompareOperation operation) {
  // Key and comparison are set together because they are used together: while the key is null,
  // Add() returns early and the comparison has no effect.
  m_preisBasis = key;
  m_preisBasisOperation = operation;
}

void Y_PosTabArtSearchPattern::Fields(Y_Fields& f) {
  ISearchPattern::Fields(f);
  // A refused version ends the method before the first field of this class, so these members keep
  // what they held.
  if (!PatternVersion(f, ClassName(), 9)) return;
  f(L"posnummer", m_PosNbr);
  f(L"posart", m_PosArt);
  f(L"postyp", m_PosTyp, 7);
  f(L"preisbasis", m_preisBasis, 8);
  f(L"artikelnr", m_ArtikelNr);
  f(L"warengruppe", m_WarenGruppe);
  f(L"erloeskonto", m_Erloeskonto);
  f(L"kostenstelle", m_Kostenstelle, 5);
  f(L"provisionsgruppe", m_ProvisionsGruppe, 6);
  f(L"rabattgruppe", m_RabattGruppe);
  f(L"datengeber", m_Datengeber, 9);
  f(L"rabattierbar", m_RabattFaehig);
  f(L"skontierbar", m_SkontoFaehig, 5);
  f(L"preisbasisvergleich", m_preisBasisOperation, 8);
}

void Y_PosTabArtSearchPattern::AddKriterien(Kriterien& k) const {
  k.AddKopf(*this);
  // The one criterion that brings its own comparison; the others use the default, CompareEqual.
  k.Add(L"PREISBASIS", m_preisBasis, m_preisBasisOperation);
  // Each id has to go to the server of its own kind of master data. In another one it would be
  // unknown, and the whole query would be lost.
  k.AddStamm(L"WARENGRUPPEKEY", m_WarenGruppe, YGetWarenGruppenServer());
  k.AddStamm(L"ERLOESKONTOKEY", m_Erloeskonto, YGetErloesKontenServer());
  k.AddStamm(L"FIBUKOSTENSTELLEKEY", m_Kostenstelle, YGetFIBUKostenStelleServer());
  k.AddStamm(L"PROVISIONSGRUPPEKEY", m_ProvisionsGruppe, YGetProvisionsGruppenServer());
  k.AddStamm(k.Pfad(L"ARTIKELPREIS", L"RABATTGRUPPEKEY"), m_RabattGruppe, YGetRabattGruppenServer());
  k.AddStamm(L"DATENGEBERKEY", m_Datengeber, YGetDatengeberServer());
  k.Add(L"RABATTIERBAR", m_RabattFaehig);
  k.Add(L"SKONTIERBAR", m_SkontoFaehig);
}

// ---- By position

void Y_PosTabPosSearchPattern::Fields(Y_Fields& f) {
  ISearchPattern::Fields(f);
  // The two patterns count their versions apart: 7 is the current one here, 9 in the article
  // pattern.
  if (!PatternVersion(f, ClassName(), 7)) return;
  f(L"posnummer", m_PosNbr);
  f(L"posart", m_PosArt);
  f(L"postyp", m_PosTyp, 6);
  f(L"artikelnr", m_ArtikelNr, 7);
  f(L"warengruppe", m_WarenGruppe);
  f(L"section", m_Section);
  f(L"modulname", m_ModulName, 5);
}

void Y_PosTabPosSearchPattern::AddKriterien(Kriterien& k) const {
  // Has to come before the first criterion, as Add() looks at the flag while it adds and does not
  // go back to earlier entries.
  k.NameVerknuepfung();
  k.AddKopf(*this);
  k.AddStamm(L"WARENGRUPPEKEY", m_WarenGruppe, YGetWarenGruppenServer());
  k.Add(k.Pfad(L"TECHNICKEY", L"TECKEY_MODULSECTION"), m_ModulName);  // the technique key answers them crosswise too
  // Module name and section must stay crossed as a pair with the technique key; changing one side
  // alone would compare names with sections.
  k.Add(k.Pfad(L"TECHNICKEY", L"TECKEY_MODUL"), m_Section);
}
