#include "lumo/reports/YPreisReportTextMarken.h"

#include "lumo/reports/YPreisSpalten.h"
#include "platform/screen/YResource.h"

namespace {
using Marke = Y_PreisReportTextMarke;

Y_LStringW TextOfMarke(const Y_LStringW& key) { return YTextOf(key.ToUpper()); }

Y_PreisReportTextMarken GetSpalten(int auswahl) {
  Y_PreisReportTextMarken marken;
  for (const Y_PreisSpalte& spalte : y_preisSpalten)
    if ((spalte.Vorgabe & auswahl) == auswahl) marken.AddTail(Marke(spalte.Key));
  return marken;
}
}  // namespace

Y_PreisReportTextMarke::Y_PreisReportTextMarke(const Y_LStringW& key, const Y_LStringW& text, int width, int alignment)
    : Y_PreisReportTextMarke(key, width, alignment) {
  SetText(text);
}

void Y_PreisReportTextMarke::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  f(L"fontheigth", m_FontHeigth);
  f(L"widthinmm", m_WidthInMM);
  f(L"halignment", m_HAlignment);
  f(L"key", m_key);
  f(L"text", m_text);
}

Y_LStringW Y_PreisReportTextMarke::GetText() const { return TextOfMarke(m_key); }
Y_LStringW Y_PreisReportTextMarke::GetAnzeigeText() const { return m_text.IsNull() ? GetText() : m_text.GetValue(); }

Y_LStringW Y_PreisReportTextMarke::GetHAlignmentAsString() const {
  static constexpr Y_LStringW namen[] = {L"left", L"right", L"center", L"justify"};
  return m_HAlignment >= Left && m_HAlignment <= Justify ? namen[m_HAlignment - Left] : Y_LStringW();
}

// ---- Editing

void Y_PreisReportTextMarken::SetUsedTM(const Y_String_Array& keys) {
  RemoveAll();
  for (const Y_LStringW& key : keys)
    if (!IsNeededTM(key)) AddTail(Marke(key));
  AddNeedetTM();
}

void Y_PreisReportTextMarken::AddUsedTM(const Y_String_Array& keys) {
  for (const Y_LStringW& key : keys)
    if (!ContainsTM(key)) AddTail(Marke(key));
}

void Y_PreisReportTextMarken::RemoveUsedTM(const Y_String_Array& keys) {
  for (const Y_LStringW& key : keys)
    if (Y_ListPos pos; !IsNeededTM(key) && FindTM(key, pos)) RemoveAt(pos);
}

// In the order in which they stand, whatever that of the keys is
void Y_PreisReportTextMarken::MoveUpUsedTM(const Y_String_Array& keys) {
  for (int i = 0; i < Anzahl(); ++i) Move(i, i - 1, keys);
}

void Y_PreisReportTextMarken::MoveDownUsedTM(const Y_String_Array& keys) {
  for (int i = Anzahl() - 1; i >= 0; --i) Move(i, i + 1, keys);
}

void Y_PreisReportTextMarken::Move(int von, int nach, const Y_String_Array& keys) {
  const auto moves = [&](const Y_ListPos& pos) { return keys.pFind(pCurr(pos)->GetKey()); };
  const Y_ListPos pos(von), ziel(nach);
  if (moves(pos) && IsValid(ziel) && !moves(ziel)) SwapElements(pos, ziel);
}

// ---- The sets that come with the system

Y_PreisReportTextMarken Y_PreisReportTextMarken::GetDefaultPosHeaderTM() {
  const std::pair<Y_LStringW, int> breiten[] = {{L"pos_header", 15}, {L"artikel", 50}, {L"beschreibung", -1},
                                                {L"anzahl", 25},     {L"e_preis", 25}, {L"g_preis", 25}};
  Y_PreisReportTextMarken marken;
  for (const auto& [key, breite] : breiten) marken.AddTail(Marke(key, breite));
  return marken;
}

Y_PreisReportTextMarken Y_PreisJePosReportTextMarken::GetAllTM() { return GetSpalten(0); }
Y_PreisReportTextMarken Y_PreisJePosReportTextMarken::GetDefaultTMPosGruppiert() {
  return GetSpalten(Y_PreisSpalte::Gruppiert);
}
Y_PreisReportTextMarken Y_PreisJePosReportTextMarken::GetDefaultTMPosJeZeile() {
  return GetSpalten(Y_PreisSpalte::JeZeile);
}

Y_PreisReportTextMarken Y_PreisVergleichJePosReportTextMarken::GetAllTM() {
  const std::pair<Y_LStringW, Y_LStringW> anteile[] = {{L"vgl_posanteil", L"vglposition"},
                                                       {L"vgl_anbauanteil", L"lumo_anbauanteil"},
                                                       {L"vgl_zubehoeranteil", L"lumo_zubehoeranteil"},
                                                       {L"posanteil", L"position"},
                                                       {L"anbauanteil", L"lumo_anbauanteil"},
                                                       {L"zubehoeranteil", L"lumo_zubehoeranteil"}};
  Y_PreisReportTextMarken marken;
  marken.AddTail(Marke(L"pos", 15, Marke::Left));
  marken.AddTail(Marke(L"stocksvc_preise", 50, Marke::Left));
  for (const auto& [key, text] : anteile) marken.AddTail(Marke(key, TextOfMarke(text), 25, Marke::Right));
  return marken;
}
