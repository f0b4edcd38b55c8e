/*
 * Answers questions about the company from its own record: whether a date is a working day, and
 * which text belongs to a key such as BANK_1_IBAN. FillFieldContainer passes compound keys on to
 * the address or the contacts and looks up simple ones through two tables of getters, one for the
 * banks and one for the company itself. Regional scheme and current company are held as ids and
 * looked up at their servers on each call.
 */
#include "platform/trade/IMandant.h"

#include "platform/appfw/YFieldContainer.h"
#include "platform/core/YMakeString.h"
#include "platform/trade/IRegionalschema.h"

void Y_BankVerbindung::Fields(Y_Fields& f) {
  f.Version(L"Y_BankVerbindung", 1);
  f(L"bezeichnung", m_Bezeichnung);
  f(L"kontonummer", m_KontoNummer);
  f(L"bic", m_Bic);
  f(L"fibukonto", m_FibuKonto);
}
void Y_TerminRegel::Fields(Y_Fields& f) {
  f.Version(L"Y_TerminRegel", 1);
  f(L"automatisch", m_Automatisch);
  f(L"ab", m_Ab);
  f(L"tage", m_Tage);
}

const IRegionalschema* IMandant::GetRegionalschema() const {
  return YGetRegionalschemaServer().GetEntry(m_RegionalschemaId);
}

// A company that never works has entered no calendar: who looks for the next working day must find one.
bool IMandant::IsArbeitsTag(const Y_Date& datum) const {
  const std::wstring_view tage = m_ArbeitsWochenTage;
  // A text without a digit from 1 to 7 counts as no calendar, even if it is not empty; the
  // holidays are then ignored as well.
  if (!datum.IsValid() || tage.find_first_of(L"1234567") == tage.npos) return true;
  // With "12345" a Wednesday gives the digit 3, which is found, so the day counts unless it is
  // listed as a holiday; a Saturday gives 6 and fails at once.
  return tage.find(wchar_t(L'0' + datum.GetWeekday())) != tage.npos && !m_FreieTage.pFind(datum);
}

namespace {
struct BankFeld {
  Y_LStringW name;
  const Y_LStringW& (Y_BankVerbindung::*get)() const;
};
const BankFeld s_bankFelder[] = {{L"NAME", &Y_BankVerbindung::GetBezeichnung},
                                 {L"IBAN", &Y_BankVerbindung::GetKontoNummer},
                                 {L"BIC", &Y_BankVerbindung::GetBic}};
struct MandantFeld {
  Y_LStringW key;
  const Y_LStringW& (IMandant::*get)() const;
};
const MandantFeld s_felder[] = {{L"NAME", &IMandant::GetName},
                                {L"UMSTID", &IMandant::GetUmstId},
                                {L"STEUERNUMMER", &IMandant::GetSteuerNummer},
                                {L"EORI", &IMandant::GetEoriNummer}};

// Bank numbers in keys start at 1 and the list at 0, so BANK_2_BIC reads banken[1]. Whole keys are
// built and compared, hence BANK_0_BIC or a number past the end gives null. The result points to
// the text in the list, not to a copy: use it before the list changes.
const Y_LStringW* FindBankFeld(const Y_BankVerbindungsListe& banken, const Y_LStringW& key) {
  for (int nummer = 1; nummer <= banken.Anzahl(); ++nummer)
    for (const BankFeld& feld : s_bankFelder)
      if (key.CompareNoCase(L"BANK_" + MakeString(nummer) + L"_" + feld.name) == 0)
        return &(banken[std::size_t(nummer - 1)].*feld.get)();
  return nullptr;
}
}  // namespace

bool IMandant::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const {
  Y_LStringW kopf, rest;
  if (Y_FieldContainerItem::SplitKey(key, kopf, rest)) {
    if (kopf.CompareNoCase(L"ANSCHRIFT") == 0) return m_Anschrift.FillFieldContainer(rest, item, info);
    if (kopf.CompareNoCase(L"KONTAKT") == 0) return m_ItKontakte.FillFieldContainer(rest, item, info);
    // A compound key with another head ends here and is not tried against the tables below.
    return false;
  }
  const Y_LStringW* wert = FindBankFeld(m_BankVerbindungen, key);
  for (const MandantFeld& feld : s_felder)
    if (key.CompareNoCase(feld.key) == 0) wert = &(this->*feld.get)();
  // Null means an unknown key and leaves the item untouched. A known field without content still
  // fills the item with the empty text and returns true.
  if (wert) item.GetValue().SetStringValue(*wert);
  return wert;
}

void IMandant::Fields(Y_Fields& f) {
  f.Version(L"IMandant", 2);
  f(L"name", m_Name);
  f(L"anschrift", m_Anschrift);
  f(L"itkontakte", m_ItKontakte);
  f(L"umstid", m_UmstId);
  f(L"steuernummer", m_SteuerNummer);
  f(L"eorinummer", m_EoriNummer);
  f(L"bankverbindungen", m_BankVerbindungen);
  f(L"regionalschemaid", m_RegionalschemaId);
  f(L"gueltigkeitsregel", m_GueltigkeitsRegel);
  f(L"nachfassregel", m_NachfassRegel);
  f(L"arbeitswochentage", m_ArbeitsWochenTage);
  f(L"freietage", m_FreieTage);
  f(L"rechnunganrechnungsanschrift", m_RechnungAnRechnungsAnschrift);
  f(L"lieferscheinanlieferanschrift", m_LieferscheinAnLieferAnschrift);
  f(L"vergleichskalkulation", m_VergleichsKalkulation);
  f(L"mitglasskizzen", m_MitGlasSkizzen);
  f(L"restgiltalsbezahlt", m_RestGiltAlsBezahlt);
  f(L"textabschlagszahlung", m_TextAbschlagsZahlung);
  f(L"textteilrechnung", m_TextTeilRechnung);
  f(L"mitprojektverzeichnis", m_MitProjektVerzeichnis);
  f(L"mitstdunterverzeichnissen", m_MitStdUnterVerzeichnissen);
  f(L"projektstammverzeichnis", m_ProjektStammVerzeichnis);
  f(L"projektverzeichnismuster", m_ProjektVerzeichnisMuster);
  f(L"stdunterverzeichnisse", m_StdUnterVerzeichnisse);
  f(L"nachtragstexte", m_NachtragsTexte, 2);
  f(L"alternativentexte", m_AlternativenTexte, 2);
  f(L"abrechnungsart", m_AbrechnungsArt, 2);
}

const IMandant* Y_UC_Mandanten::GetMandant() const { return GetEntry(m_mandant); }
Y_STAMMDATEN_SERVER_BODY(YGetMandantenServer, Y_UC_Mandanten, L"MANDANT")
