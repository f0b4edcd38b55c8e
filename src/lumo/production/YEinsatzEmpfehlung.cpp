/*
 * Holds the recommended classes and reaches them by area, by archive position and by exchange key.
 * Klassen has the mapping for all three, so the getters, setters, Fields and Exchange go through
 * it instead of naming the fields themselves. Beside the values, m_original tells which state the
 * record is in: SetUseOriginalServiceData fills it before the user edits, and empties it by
 * loading the stored record back.
 */
#include "lumo/production/YEinsatzEmpfehlung.h"

#include "platform/core/YStored.h"

// The functions take the record as auto&, const or not, so that a getter and its setter share one
// mapping and cannot drift apart.
struct Y_EinsatzEmpfehlung::Klassen {
  // Doors are asked for first; whatever is neither kind of outer door falls to the window field,
  // an area not set included.
  static auto& Fuer(const Y_AtEinsatzBereich& bereich, auto& fenster, auto& geschuetzt, auto& ungeschuetzt) {
    if (bereich.IsAussenTuerGeschuetzterBereich()) return geschuetzt;
    return bereich.IsAussenTuerUngeschuetzterBereich() ? ungeschuetzt : fenster;
  }
  // Only wind load tells the border of the wall from its middle; Luft and Regen have one window
  // field for both.
  static auto& Wind(auto& e, const Y_AtEinsatzBereich& bereich) {
    return Fuer(bereich, bereich.IsFensterRandbereich() ? e.m_FenWindlastRand : e.m_FenWindlastMitte,
                e.m_TuerWindlastGeschuetzt, e.m_TuerWindlastUngeschuetzt);
  }
  static auto& Luft(auto& e, const Y_AtEinsatzBereich& bereich) {
    return Fuer(bereich, e.m_FenLuftdurchlaessigkeitMitte, e.m_TuerLuftdurchlaessigkeitGeschuetzt,
                e.m_TuerLuftdurchlaessigkeitUngeschuetzt);
  }
  static auto& Regen(auto& e, const Y_AtEinsatzBereich& bereich) {
    return Fuer(bereich, e.m_FenSchlagregenDichtheitMitte, e.m_TuerSchlagregenDichtheitGeschuetzt,
                e.m_TuerSchlagregenDichtheitUngeschuetzt);
  }
  // Guards the setters for air and rain. A window at the border resolves to the field of the
  // middle there, so setting it would overwrite the class of the middle. An empty area is refused
  // as well, although SetWindlastWert accepts one.
  static bool HasEigeneDichtheit(const Y_AtEinsatzBereich& bereich) {
    return !bereich.IsEmpty() && !bereich.IsFensterRandbereich();
  }

  static void Alle(auto& e, auto visit) {
    visit(L"windloadmiddlefield", e.m_FenWindlastMitte);
    visit(L"windloadborderfield", e.m_FenWindlastRand);
    OhneFensterWindlast(e, visit);
  }
  // Fields passes its archive as visit, so the order of these lines is also the order in archives.
  // Moving a line or putting one in between would make existing archives load into the wrong
  // fields.
  static void OhneFensterWindlast(auto& e, auto& visit) {  // those of windows stand the other way round in archives
    visit(L"doorprotectedwindfield", e.m_TuerWindlastGeschuetzt);
    visit(L"doornotprotectedwindfield", e.m_TuerWindlastUngeschuetzt);
    visit(L"airpermeabilitymiddlefield", e.m_FenLuftdurchlaessigkeitMitte);
    visit(L"doorprotectedairfield", e.m_TuerLuftdurchlaessigkeitGeschuetzt);
    visit(L"doornotprotectedairfield", e.m_TuerLuftdurchlaessigkeitUngeschuetzt);
    visit(L"divingrainmiddlefield", e.m_FenSchlagregenDichtheitMitte);
    visit(L"doorprotectedrainfield", e.m_TuerSchlagregenDichtheitGeschuetzt);
    visit(L"doornotprotectedrainfield", e.m_TuerSchlagregenDichtheitUngeschuetzt);
  }
};

Y_EinsatzEmpfehlung::Y_EinsatzEmpfehlung(bool reset) {
  if (reset) Reset();
}

// The height gets its unit at once, because SetGebaeudeHoehe passes on a bare number. The classes
// are not set here.
Y_EinsatzEmpfehlung::Y_EinsatzEmpfehlung(const Y_At3rdPartyServiceProvider& provider, const Y_DateTime& createdAt)
    : m_GebaeudeHoehe(Y_KonstruktionsAnforderung::GetGebaeudeHoeheEinheit()),
      m_createdAt(createdAt),
      m_createdBy(provider) {}

// Assigning a new record also clears the wind zone, the document and m_original. The classes must
// come after it, or the assignment would overwrite them.
void Y_EinsatzEmpfehlung::Reset() {
  *this = Y_EinsatzEmpfehlung(Y_At3rdPartyServiceProvider::Unknown(), Y_DateTime());
  m_FenWindlastRand = m_FenWindlastMitte = m_TuerWindlastGeschuetzt = m_TuerWindlastUngeschuetzt =
      Y_AtWindlastWerte::WL_Npd();
  m_FenLuftdurchlaessigkeitMitte = m_TuerLuftdurchlaessigkeitGeschuetzt = m_TuerLuftdurchlaessigkeitUngeschuetzt =
      Y_AtLuftdurchlaessigkeitsWerte::LD_Npd();
  m_FenSchlagregenDichtheitMitte = m_TuerSchlagregenDichtheitGeschuetzt = m_TuerSchlagregenDichtheitUngeschuetzt =
      Y_AtSchlagregenDichtheitWerte::SRD_Npd();
}

void Y_EinsatzEmpfehlung::SetUseOriginalServiceData(bool use) {
  // Protects both branches. A second false would replace the stored service values by the edited
  // ones, and a true without a stored archive would dereference null.
  if (!IsCreatedByService() || use == UseOriginalServiceData()) return;
  if (use) {
    Y_Archive original(*m_original.ToKArchiveSC());
    // Loads into a copy, so that a damaged archive cannot leave this record half overwritten.
    Y_EinsatzEmpfehlung geladen = *this;
    geladen.LoadFromArchive(original);
    if (original.IsDamaged()) YReportError(L"YCORE_ERR_ARCHIVE_DAMAGED");  // then the edited values stay
    else *this = std::move(geladen);
  } else {
    // Stored while m_original is still null, so the archive holds a null there too. Loading it
    // back therefore empties m_original, and the record counts as original again. The current
    // values stay in place as the start for editing.
    m_original = YStored(*this);
  }
}

const Y_AtWindlastWerte& Y_EinsatzEmpfehlung::GetWindlastWert(const Y_AtEinsatzBereich& bereich) const {
  return Klassen::Wind(*this, bereich);
}
const Y_AtLuftdurchlaessigkeitsWerte& Y_EinsatzEmpfehlung::GetLuftdurchlaessigkeitsWert(
    const Y_AtEinsatzBereich& bereich) const {
  return Klassen::Luft(*this, bereich);
}
const Y_AtSchlagregenDichtheitWerte& Y_EinsatzEmpfehlung::GetSchlagregenDichtheitsWert(
    const Y_AtEinsatzBereich& bereich) const {
  return Klassen::Regen(*this, bereich);
}

void Y_EinsatzEmpfehlung::SetWindlastWert(const Y_AtEinsatzBereich& bereich, const Y_AtWindlastWerte& wert) {
  Klassen::Wind(*this, bereich) = wert;  // without an area, in the middle of the wall
}
void Y_EinsatzEmpfehlung::SetLuftdurchlaessigkeitsWert(const Y_AtEinsatzBereich& bereich,
                                                       const Y_AtLuftdurchlaessigkeitsWerte& wert) {
  // A call for an area without a class of its own is ignored silently.
  if (Klassen::HasEigeneDichtheit(bereich)) Klassen::Luft(*this, bereich) = wert;
}
void Y_EinsatzEmpfehlung::SetSchlagregenDichtheitsWert(const Y_AtEinsatzBereich& bereich,
                                                       const Y_AtSchlagregenDichtheitWerte& wert) {
  if (Klassen::HasEigeneDichtheit(bereich)) Klassen::Regen(*this, bereich) = wert;
}

void Y_EinsatzEmpfehlung::Fields(Y_Fields& f) {
  // The number behind a field is the version that introduced it. An archive of version 1 thus
  // holds just the ten classes; version 2 adds the origin, 3 the height and 4 the wind zone.
  if (!f.Version(StaticClassName(), 7)) return;  // laid out like 4, as are 5 and 6
  f({}, m_createdAt, 2);
  f({}, m_createdBy, 2);
  f({}, m_dokument, 2);
  f({}, m_original, 2);
  f({}, m_WindZone, 4);
  YFieldInEinheit(f, m_GebaeudeHoehe, Y_KonstruktionsAnforderung::GetGebaeudeHoeheEinheit(), 3);
  f({}, m_FenWindlastRand);
  f({}, m_FenWindlastMitte);
  Klassen::OhneFensterWindlast(*this, f);
}

void Y_EinsatzEmpfehlung::Exchange(Y_Fields& f) {
  f(L"use_orginal", m_original, f.IfSet);
  f(L"createdat", m_createdAt, f.IfSet);
  f(L"document", m_dokument);
  f(L"createdby", m_createdBy, f.IfKnown | f.IfSet);
  f(L"windzonefield", m_WindZone);
  const IEinheit* const meter = Y_KonstruktionsAnforderung::GetGebaeudeHoeheEinheit();  // the number stands alone
  // Going out, the height is converted to metres; coming in, the number gets that unit. 1250 cm
  // leaves as 12.5 and returns as 12.5 m.
  f.Property(
      L"heightofconstruction", m_GebaeudeHoehe,
      [&](const Y_Menge& hoehe) {
        Y_Menge inMetern(meter);
        inMetern.SetValue(hoehe);
        return inMetern.GetValue();
      },
      [&](Y_Menge& hoehe, double wert) { hoehe = Y_Menge(wert, meter); });
  Klassen::Alle(*this, [&](const Y_LStringW& key, auto& klasse) { f(key, klasse, f.IfKnown | f.IfSet); });
}
Y_EXCHANGE_OF_FIELDS(Y_EinsatzEmpfehlung, Exchange)
