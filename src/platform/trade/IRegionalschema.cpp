/*
 * Resolves what depends on region and language: countries and languages by their codes, texts from
 * a language's catalogue, and the records that a regional scheme refers to. ISprache::GetText asks
 * GetKatalog, which loads a catalogue at its first use and keeps it under a mutex shared by all
 * languages; a text not found there comes from the program's own. The scheme itself stores ids,
 * which its getters look up at the servers on each call.
 */
#include "platform/trade/IRegionalschema.h"

#include <mutex>

#include "platform/core/YAnswerScope.h"
#include "platform/core/YContains.h"
#include "platform/core/YError.h"
#include "platform/core/YFileName.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YStammdaten.h"

namespace {
// Answers false when there is a catalogue that cannot be read just now.
bool Load(Y_Resource& katalog, const Y_LStringW& verzeichnis, const Y_LStringW& sprache) {
  // The first folder that loads wins. The path is joined to "print" as it stands, so it has to end
  // with its separator for that to be a subfolder.
  for (const Y_LStringW& ordner : {verzeichnis, verzeichnis + L"print"}) {  // which has what customers read
    Y_Error gruende;
    if (katalog.Load(Y_FileName(ordner, true), sprache, gruende)) return true;
    // Missing texts let the search go on to the next folder; any other failure ends it, so that
    // the caller does not keep an empty catalogue.
    if (!YContains(gruende.ErrorItemListe(), Y_LStringW(L"YSCREEN_ERR_NO_TEXTS"), &Y_ErrorItem::GetKey))
      return YMissAnswer(gruende);
  }
  // Neither folder has the language. That is a lasting answer: the empty catalogue is kept, and
  // later calls do not search the folders again.
  return true;
}

// The catalogue of a language, read once. Null while the program has no catalogue either.
const Y_Resource* GetKatalog(const Y_LStringW& isoCode) {
  static std::mutex& mutex = *new std::mutex;  // never destroyed, as the languages are not
  static auto& kataloge = *new std::map<Y_LStringW, Y_Resource>;
  const Y_LStringW& verzeichnis = YGetResource()->GetResourcePath();
  if (verzeichnis.IsEmpty()) return nullptr;
  const Y_LStringW sprache = Y_FileName::MakeCorrectFileName(isoCode.ToLower());
  // Held while loading, too, so that a second thread waits instead of getting a catalogue that is
  // half read.
  const std::lock_guard lock(mutex);
  // The path is part of the key, so another resource path gets catalogues of its own. Entries of a
  // std::map stay where they are when others are added, which keeps the returned pointers valid
  // after the lock is released.
  const auto [katalog, neu] = kataloge.try_emplace(verzeichnis + sprache);
  if (!neu || Load(katalog->second, verzeichnis, sprache)) return &katalog->second;
  kataloge.erase(katalog);  // else this language would stay without until the program ends
  return nullptr;
}
}  // namespace

void ILand::Fields(Y_Fields& f) {
  f.Version(L"ILand", 1);
  f(L"isocode", m_IsoCode);
}
const ILand* Y_UC_Land::GetLandByIsoCode(const Y_LStringW& isoCode) const {
  // Other systems give three letters: those of Germany, its neighbours, Britain and Italy
  constexpr std::pair<Y_LStringW, Y_LStringW> kurz[] = {
      {L"AUT", L"AT"}, {L"BEL", L"BE"}, {L"CHE", L"CH"}, {L"CZE", L"CZ"}, {L"DEU", L"DE"}, {L"DNK", L"DK"},
      {L"FRA", L"FR"}, {L"GBR", L"GB"}, {L"ITA", L"IT"}, {L"LUX", L"LU"}, {L"NLD", L"NL"}, {L"POL", L"PL"}};
  if (isoCode.IsEmpty()) return nullptr;
  const auto paar = std::ranges::find(kurz, isoCode, &std::pair<Y_LStringW, Y_LStringW>::first);
  const Y_LStringW& kurzer = paar == std::end(kurz) ? isoCode : paar->second;
  return Search([&](const ILand& land) {
    // Both forms are compared: DEU finds a country entered as DE or as DEU. A code that the table
    // lacks is simply compared with itself twice.
    return land.GetIsoCode().CompareNoCase(isoCode) == 0 || land.GetIsoCode().CompareNoCase(kurzer) == 0;
  });
}

void ISprache::Fields(Y_Fields& f) {
  f.Version(L"ISprache", 1);
  f(L"isocode", m_IsoCode);
  f(L"modultexte", m_modulTexte);
}
Y_LStringW ISprache::GetText(const Y_LStringW& key) const {
  const Y_Resource* const katalog = m_IsoCode.IsEmpty() ? nullptr : GetKatalog(m_IsoCode);
  const Y_LStringW text = katalog ? katalog->GetText(key) : key;
  // A text equal to its key counts as missing; this covers a language without a catalogue as well
  // as a gap in one.
  return text == key ? YTextOf(key) : text;
}
bool ISprache::GetModulTexte(const Y_LStringW& modulName, Y_StringKeyValueMap& texte) const {
  // SetModulTexte lowers the name in the same way; change one without the other and stored words
  // are no longer found.
  const Y_StringKeyValueMap* const eigene = m_modulTexte.pFindValueAt(modulName.ToLower());
  if (eigene) texte = *eigene;
  return eigene;
}
void ISprache::SetModulTexte(const Y_LStringW& modulName, const Y_StringKeyValueMap& texte) {
  m_modulTexte.SetValueAt(modulName.ToLower(), texte);
}
const ISprache* Y_UC_Sprache::GetSpracheByIsoCode(const Y_LStringW& isoCode) const {
  // Without this, an empty code would match a language whose own code is empty.
  if (isoCode.IsEmpty()) return nullptr;
  return Search([&](const ISprache& sprache) { return sprache.GetIsoCode().CompareNoCase(isoCode) == 0; });
}

const Y_Waehrung* IRegionalschema::GetStdWaehrung() const {
  const auto* const satz = YGetWaehrungsServer().GetEntry(m_StdWaehrungId);
  // The currency lies inside the server's record, so the pointer is good only as long as that
  // record.
  return satz ? &satz->GetWert() : nullptr;
}
const ISprache* IRegionalschema::GetSprache() const { return YGetSpracheServer().GetEntry(m_SpracheId); }
const ILand* IRegionalschema::GetLand() const { return YGetLandServer().GetEntry(m_LandId); }
const IErloesKonto* IRegionalschema::GetErloesKonto() const {
  return YGetErloesKontenServer().GetEntry(m_ErloesKontoId);
}
const IFIBUKostenStelle* IRegionalschema::GetFIBUKostenStelle() const {
  return YGetFIBUKostenStelleServer().GetEntry(m_FIBUKostenStelleId);
}
void IRegionalschema::Fields(Y_Fields& f) {
  // The separators pass through f as whole numbers, a comma as 44. They are copied in first so
  // that f sees the present values, and back at the end so that values it has read reach the
  // members.
  int dezimal = m_DecimalSeparator, tausender = m_ThousandSeparator;
  f.Version(L"IRegionalschema", 1);
  f(L"waehrungid", m_StdWaehrungId);
  f(L"spracheid", m_SpracheId);
  f(L"landid", m_LandId);
  f(L"erloeskontoid", m_ErloesKontoId);
  f(L"fibukostenstelleid", m_FIBUKostenStelleId);
  f(L"mwstsystem", m_MWSTSystem);
  f(L"dezimaltrenner", dezimal);
  f(L"tausendertrenner", tausender);
  f(L"datumsformat", m_DateFormat);
  f(L"zeitformat", m_TimeFormat);
  m_DecimalSeparator = wchar_t(dezimal);
  m_ThousandSeparator = wchar_t(tausender);
}

Y_STAMMDATEN_SERVER_BODY(YGetLandServer, Y_UC_Land, L"LAND")
Y_STAMMDATEN_SERVER_BODY(YGetSpracheServer, Y_UC_Sprache, L"SPRACHE")
Y_STAMMDATEN_SERVER_BODY(YGetRegionalschemaServer, Y_UC_Regionalschema, L"REGIONALSCHEMA")
