/*
 * Compiles formula texts on demand and computes them over entries. Each thread has a Vorrat of
 * compiled formulas, keyed by separator and text, and a Y_FormelText only borrows a pointer into
 * it, together with the number of that store. Berechne uses the pointer while the number matches
 * that of the current thread, and otherwise goes through Translate. Whatever changes text or
 * separator must set m_vorrat to 0, or the formula of the old text would be computed.
 */
#include "lumo/measures/YFormelText.h"

#include <atomic>

#include "lumo/measures/YPosTabEntryFormelBerechner.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSettings.h"
#include "platform/core/YFormatServer.h"
#include "platform/core/YRecord.h"

namespace {
// Of the store of this thread; asked for at each use, therefore without the detour that a library takes to such data.
[[gnu::tls_model("initial-exec")]] constinit thread_local int s_vorrat = 0;
}  // namespace

// A formula holds the values that it is evaluated with, so each thread has its own. A full store starts anew under
// another number, by which the texts see that their formulas are gone.
class Y_FormelText::Vorrat {
 public:
  Y_MengenFormel* Find(const Y_LStringW& text, wchar_t decSeparator, Y_Error& error) {
    // The entry is made before the text is compiled and removed if that fails, so a later call
    // compiles and reports anew. Pointers to other entries stay valid, as a std::map does not move
    // its nodes.
    const auto [eintrag, neu] = m_formeln.try_emplace({decSeparator, text});
    if (!neu) return &eintrag->second;
    if (eintrag->second.SetFormelByTranslation(text, decSeparator, &error)) return &eintrag->second;
    m_formeln.erase(eintrag);
    return nullptr;
  }
  void ClearWhenFull() {
    // A thread without a store has the number 0 and gets its first one here. Translate calls this
    // before Find, as clearing afterwards would destroy the formula just found.
    if (s_vorrat && m_formeln.size() < s_groesse) return;
    m_formeln.clear();
    s_vorrat = ++s_nummer;
  }

 private:
  static constexpr std::size_t s_groesse = 10000;
  // Shared by all threads, so that a formula from the store of one thread is not taken for one of
  // another.
  static inline std::atomic<int> s_nummer{0};
  std::map<std::pair<wchar_t, Y_LStringW>, Y_MengenFormel> m_formeln;
};

Y_MengenFormel* Y_FormelText::Translate(Y_Error& error) const {
  thread_local Vorrat vorrat;
  vorrat.ClearWhenFull();
  m_formel = vorrat.Find(m_text, m_decSeparator, error);
  m_vorrat = m_formel ? s_vorrat : 0;
  return m_formel;
}

void Y_FormelText::Set(const Y_LStringW& text) {
  m_text = text;
  m_vorrat = 0;
}

void Y_FormelText::SetDecimalSeparator(wchar_t separator) {
  m_decSeparator = separator;
  m_vorrat = 0;
}

void Y_FormelText::ChangeDecSep(wchar_t separator) {
  // The search needs the old separator, so the new one is set afterwards: 1,5 becomes 1.5.
  m_text.Replace(std::wstring_view(&m_decSeparator, 1), std::wstring_view(&separator, 1));
  SetDecimalSeparator(separator);
}

bool Y_FormelText::Berechne(Y_Menge& menge, const Y_PosTabEntryListe* entries, bool mitStueck, Y_Error& error) const {
  if (m_text.IsEmpty() && menge.GetEinheit()) {  // zero, whatever the entries say
    menge.SetValue(Y_Menge::m_kZeroValue);
    return true;
  }
  // The first test matters on a thread without a store, where s_vorrat is 0 too and would match a
  // text that is not compiled.
  Y_MengenFormel* const formel = m_vorrat && m_vorrat == s_vorrat ? m_formel : Translate(error);
  if (!formel) return false;
  Y_PosTabEntryFormelBerechner berechner;
  if (berechner.BerechneFormelMenge(menge, *formel, entries, mitStueck)) return true;
  return YFail(error, berechner.GetError());
}

void Y_FormelText::TextFields(Y_Fields& f) {
  // Loading goes through a copy and Set, so that the formula of the old text is dropped.
  Y_LStringW text = m_text;
  f({}, text);
  if (f.IsLoading()) Set(text);
}
void Y_FormelText::DecSepFields(Y_Fields& f, bool alsByte) {
  Y_LStringW text(std::wstring_view(&m_decSeparator, 1));
  std::uint8_t zeichen = std::uint8_t(m_decSeparator);
  if (alsByte) f({}, zeichen);
  else f({}, text);
  if (!f.IsLoading()) return;
  if (alsByte) SetDecimalSeparator(zeichen);
  else if (!text.IsEmpty()) SetDecimalSeparator(*text.c_str());
}

void Y_FormelText::ToItem(Y_ExchangeItemClass& item, const Y_LStringW& decSepKey) const {
  item.AddItem(L"mengenformel", m_text);
  item.AddItem(decSepKey, Y_LStringW(std::wstring_view(&m_decSeparator, 1)));
}
void Y_FormelText::FromItem(const Y_ExchangeItemClass& item, const Y_LStringW& decSepKey) {
  Y_LStringW text;
  if (YReadValue(item, L"mengenformel", text)) Set(text);
  // An absent or empty separator keeps the present one.
  if (YReadValue(item, decSepKey, text) && !text.IsEmpty()) SetDecimalSeparator(*text.c_str());
}

wchar_t Y_FormelText::GetStdDecimalSeparator() {
  const Y_LStringW name = YGetSettings().GetStdFormatServer().GetFormatName();
  const auto format = YGetFormatServer().GetFormat<Y_NumberBaseFormat>(name);
  return format ? format->GetDecimalSeparator() : L'.';
}
