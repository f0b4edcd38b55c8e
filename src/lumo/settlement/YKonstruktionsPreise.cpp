#include "lumo/settlement/YKonstruktionsPreise.h"

#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/prices/YFehlenderPreis.h"
#include "lumo/prices/YVereinbarung.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"

Y_KonstruktionsPreise::Y_KonstruktionsPreise(Y_KonstruktionsEntry& konstruktion) : m_konstruktion(konstruktion) {
  m_bisherige.try_emplace({}, konstruktion.CreateCopyExceptSubPos(nullptr));
  for (const auto& [key, entry] : GetTeile())
    if (auto* const extension = dynamic_cast<IPosExtensionEntry*>(entry))
      m_bisherige.try_emplace(key, extension->CreateCopy(nullptr));
}
Y_KonstruktionsPreise::~Y_KonstruktionsPreise() = default;

void Y_KonstruktionsPreise::Restore() const {
  ForEach([](const IPosTabEntry& bisheriger, IPosTabEntry& entry) {
    if (YFehltPreis(bisheriger)) return;  // for its last measures
    entry.GetDaten().m_preisBasis = bisheriger.GetDaten().m_preisBasis;
    entry.GetDaten().m_artikelPreis = bisheriger.GetArtikelPreis();
    entry.SetDirty(IPosTabEntry::CausePreis);
  });
}

void Y_KonstruktionsPreise::RestoreVereinbarte() const {
  // A sales price that has followed a typed purchase price stays with that. The evaluation knows neither.
  const auto folgtEk = [](const Y_ArtikelPreis& vorher, const Y_ArtikelPreis& jetzt) {
    const IAuswerteBasis* const auswertung = vorher.GetAuswerteBasis();
    return auswertung && auswertung->IsEqual(jetzt.GetAuswerteBasis()) && vorher.GetPreisBasis() &&
           vorher.GetPreisBasis()->ContainsEkAnpassung(auswertung);
  };
  const auto kostetGleich = [&](const IPosTabEntry& bisheriger, const IPosTabEntry& entry) {
    const Y_ArtikelPreis &vorher = bisheriger.GetArtikelPreis(), &jetzt = entry.GetArtikelPreis();
    return entry.GetPreisBasis() == bisheriger.GetPreisBasis() &&
           (jetzt.GetSichtbarenVkPreis() == vorher.GetSichtbarenVkPreis() || folgtEk(vorher, jetzt));
  };
  // Who got the colour for nothing got it with that price of the window.
  if (!kostetGleich(*m_bisherige.at({}), m_konstruktion)) return;
  ForEach([&](const IPosTabEntry& bisheriger, IPosTabEntry& entry) {
    if (!kostetGleich(bisheriger, entry)) return;
    Y_ArtikelPreis& preis = entry.GetDaten().m_artikelPreis;
    const Y_ArtikelPreis& vorher = bisheriger.GetArtikelPreis();
    preis.SetVereinbarung(vorher.GetVereinbarung(folgtEk(vorher, preis)));
  });
}

// A typed price ends also where the discount stays that was on it, or that it came to.
bool Y_KonstruktionsPreise::HasVereinbarteVerloren() const {
  bool verloren = false;
  ForEach([&](const IPosTabEntry& bisheriger, const IPosTabEntry& entry) {
    const Y_ArtikelPreis &vorher = bisheriger.GetArtikelPreis(), &jetzt = entry.GetArtikelPreis();
    const auto vereinbart = vorher.GetVereinbarung(), geblieben = jetzt.GetVereinbarung();
    const auto getippt = YGetVereinbartenPreis(vorher);
    verloren |=
        vereinbart && (!geblieben || (getippt && getippt->Mandant.ArtikelPreis != geblieben->Mandant.ArtikelPreis));
  });
  return verloren;
}

void Y_KonstruktionsPreise::ForEach(const std::function<void(const IPosTabEntry&, IPosTabEntry&)>& tue) const {
  for (const auto& [key, entry] : GetTeile())
    if (const auto bisheriger = m_bisherige.find(key); bisheriger != m_bisherige.end())
      tue(*bisheriger->second, *entry);
}

// The construction has an empty key. Surcharges are made anew, and known by their attachment, their number and their
// place among equals.
std::map<Y_LStringW, IPosTabEntry*> Y_KonstruktionsPreise::GetTeile() const {
  std::map<Y_LStringW, IPosTabEntry*> teile{{{}, &m_konstruktion}};
  std::map<Y_LStringW, int> gleiche;
  for (IPosExtensionEntry* const extension : *m_konstruktion.GetPosExtensionListe()) {
    const Y_ZuschlagFaktorEntry* const zuschlag = extension->GetZuschlagFaktorEntry();
    const Y_LStringW key = zuschlag ? YGetKid(zuschlag->GetAnbau()).ToString() + L"|" + zuschlag->GetArtikelNr()
                                    : extension->GetKid().ToString();
    teile.try_emplace(key + L"|" + MakeString(gleiche[key]++), extension);
  }
  return teile;
}
