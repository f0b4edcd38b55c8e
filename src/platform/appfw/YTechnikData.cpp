/*
 * Keeps kinds of evaluation, module data, position status and basic data in their stored forms. A
 * kind is known by the key in m_typ, which the factories set, the queries compare and the shown
 * text is looked up with. Module data is passed on as an item of its own; the position status puts
 * a flag beside its entries and takes it out again on reading.
 */
#include "platform/appfw/YTechnikData.h"

#include "platform/core/YArchive.h"
#include "platform/screen/YResource.h"

namespace {
// Both the stored value of a kind and the resource key of its text; a changed one would no longer
// match the kinds already stored.
constexpr Y_LStringW MatUndZeiten = L"AUSWERTART_MATUNDZEITEN", EinzelPreis = L"AUSWERTART_EINZELPREIS",
                     PreisTabelle = L"AUSWERTART_PREISTABELLE", PreisFindung = L"AUSWERTART_PREISFINDUNG";

const struct {
  Y_LStringW oldKey, typ;
} OldKeys[] = {{L"preis_aus_preistabelle", PreisTabelle},
               {L"handelskalkulation", EinzelPreis},
               {L"Y_PreisAusPreisTabellenAuswertung", PreisTabelle},
               {L"Y_PreisAusEinzelPreisAuswertung", EinzelPreis},
               {L"Y_MaterialUndZeitenAuswertung", MatUndZeiten},
               {L"Y_PreisFindungsAuswertung", PreisFindung},
               {L"Y_XTechnikAuswertung", PreisFindung},
               {L"", L""}};  // an empty key names none, while an unknown one is a text of the module
}  // namespace

void Y_TechnikAuswertArt::Fields(Y_Fields& f) {
  f.Version(L"Y_TechnikAuswertArt", 1);
  f(L"typ", m_typ);
  f(L"text", m_Text);
  f(L"anzeigetext", m_ttext);
  f(L"editierbar", m_Editable);
  f(L"benutzerdaten", m_UserDefPart);
}

Y_TechnikAuswertArt Y_TechnikAuswertArt::MatUndZeitenAuswertung() { return Y_TechnikAuswertArt(MatUndZeiten); }
Y_TechnikAuswertArt Y_TechnikAuswertArt::PreisAusEinzelPreisAuswertung() { return Y_TechnikAuswertArt(EinzelPreis); }
Y_TechnikAuswertArt Y_TechnikAuswertArt::PreisAusPreistabellenAuswertung() { return Y_TechnikAuswertArt(PreisTabelle); }
Y_TechnikAuswertArt Y_TechnikAuswertArt::Preisfindung() { return Y_TechnikAuswertArt(PreisFindung); }
bool Y_TechnikAuswertArt::IsMatUndZeitenAuswertung() const { return m_typ == MatUndZeiten; }
bool Y_TechnikAuswertArt::IsPreisAusEinzelPreisAuswertung() const { return m_typ == EinzelPreis; }
bool Y_TechnikAuswertArt::IsPreisAusPreistabellenAuswertung() const { return m_typ == PreisTabelle; }
bool Y_TechnikAuswertArt::IsPreisfindung() const { return m_typ == PreisFindung; }

// Starts from a fresh kind, so nothing of the former one remains. "HANDELSKALKULATION" finds its
// row despite the case and gives EinzelPreis, an empty key leaves the kind empty, and an unknown
// "abc" becomes PreisFindung with the text "abc".
bool Y_TechnikAuswertArt::FromOldStringKey(const Y_LStringW& key) {
  *this = Y_TechnikAuswertArt();
  for (const auto& [oldKey, typ] : OldKeys) {
    if (oldKey.CompareNoCase(key) != 0) continue;
    m_typ = typ;
    return true;
  }
  m_typ = PreisFindung;
  m_Text = key;
  return true;
}
// An own text wins over the resource text of the kind; with neither the result is empty.
Y_LStringW Y_TechnikAuswertArt::GetTText() const {
  return m_ttext.IsEmpty() && !m_typ.IsEmpty() ? YTextOf(m_typ) : m_ttext;
}

void Y_TechnikModulDaten::Fields(Y_Fields& f) {
  f.Version(L"Y_TechnikModulDaten", 1);
  f({}, m_daten);
}
bool Y_TechnikModulDaten::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  return m_daten.ToExchangeItem(item, info);
}
bool Y_TechnikModulDaten::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return m_daten.FromExchangeItem(item, info);
}

namespace {
constexpr Y_LStringW ServiceBased = L"servicebasiert";
}

void Y_TechnikPosStatus::Fields(Y_Fields& f) {
  Y_TechnikModulDaten::Fields(f);
  f.Version(L"Y_TechnikPosStatus", 1);
  f(ServiceBased, m_ServiceBased);
}
bool Y_TechnikPosStatus::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  // The flag goes into the same item as the module's entries, and only after those were written.
  return Y_TechnikModulDaten::ToExchangeItem(item, info) &&
         item->GetExchangeNode()->AddItem(ServiceBased, m_ServiceBased);
}
bool Y_TechnikPosStatus::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    const Y_ExchangeItemClass* source = YItemClass(item);
    if (!source) return false;
    Y_ItemValue daten(source);  // our flag is not the module's
    // Taken out before the rest goes to m_daten, which would otherwise keep the flag while
    // ToExchangeItem adds it again. Without a usable flag m_ServiceBased stays as it was.
    if (const auto flag = daten.GetClass({}).ExtractItemAlive(ServiceBased); flag && flag->GetExchangeValue())
      m_ServiceBased = flag->GetExchangeValue()->GetBoolValue();
    return m_daten.FromExchangeItem(daten.Get(), info);
  });
}

void Y_TechnikGrunddaten::Fields(Y_Fields& f) {
  f.Version(L"Y_TechnikGrunddaten", 1);
  X_Blob blob(m_DatenBlob);
  f(L"gddaten", blob);
  // The walk works on a temporary blob, so a loaded one must be carried back; when storing, the
  // member stays untouched.
  if (f.IsLoading()) m_DatenBlob = blob.ToKArchiveSC();
  f(L"gddaten_bez", m_KurzBez);
  f(L"gddaten_bemerkung", m_bemerkungen);
  f(L"tec_merkmale", m_merkmale);
}
Y_LStringW Y_TechnikGrunddaten::GetBemerkungen(const Y_LStringW& newLine) const {
  Y_LStringW text = m_bemerkungen;
  // Inside, line breaks are kept as GetNewLineText gives them; they are exchanged in the copy
  // only.
  text.Replace(GetNewLineText(), newLine);
  return text;
}
void Y_TechnikGrunddaten::SetBemerkungen(const Y_LStringW& text, const Y_LStringW& newLine) {
  m_bemerkungen = text;
  // With no separator given the text is kept as it came, so its breaks must already be those of
  // GetNewLineText for GetBemerkungen to find them.
  if (!newLine.IsEmpty()) m_bemerkungen.Replace(newLine, GetNewLineText());
}
void Y_TechnikGrunddaten::SetMerkmale(const Y_ExchangeItem* item) {
  m_merkmale = Y_ItemValue(item);
  // The given item may bear another name; this sets the one under which Fields stores it.
  m_merkmale.SetName(L"tec_merkmale");
}
