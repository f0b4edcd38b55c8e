/*
 * Builds the payment reference, either from the text entered by hand or by computing a check
 * number from the document of the payment. For the computed ones the common base finds the invoice
 * and lets the subclass compose the reference. GetReferenz gathers the digits and GetPruefZiffer
 * checks and weighs them. Failures on the way are noted in m_error, which decides at the end
 * whether the result is handed out.
 */
#include "lumo/status/YZahlungsReferenzErmittler.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/core/YCharacters.h"

namespace {
// What fills the sum of the digits, each weighed by its place, up to a multiple of ten.
template <class Weigh>
int Modulo10(const Y_LStringW& ziffern, Weigh weigh) {
  // Needs digits only, so callers run CheckZiffern first. A sum of 115 gives 5; a sum of 120 gives
  // 0, because the outer modulo turns 10 into 0.
  int summe = 0;
  for (int i = 0; i < ziffern.Length(); ++i) summe += weigh(std::wstring_view(ziffern)[std::size_t(i)] - L'0', i);
  return (10 - summe % 10) % 10;
}
}  // namespace

bool Y_HandeingabeZahlungsReferenzErmittler::ErmittleZahlungsReferenz(const Y_Zahlung* zahlung, Y_LStringW& referenz,
                                                                      const Y_FormatContext&) {
  if (zahlung) referenz = zahlung->GetHandeingabeZahlungsReferenzText();
  return zahlung;
}

bool Y_PruefZifferZahlungsReferenzErmittler::ErmittleZahlungsReferenz(const Y_Zahlung* zahlung, Y_LStringW& referenz,
                                                                      const Y_FormatContext&) {
  const IBeleg* const beleg = zahlung ? zahlung->GetBeleg() : nullptr;
  if (!beleg) return false;
  // Another kind of document is no failure: the reference stays untouched and the answer is true.
  if (!beleg->GetBelegArt().IsValidRechnung()) return true;
  // Kept apart at first, since after an error it is built with a check number of 0. Nothing
  // empties m_error here, so it must be empty before the call.
  const Y_LStringW neu = GetReferenz(*beleg);
  if (m_error.IsEmpty()) referenz = neu;
  return m_error.IsEmpty();
}

Y_LStringW Y_PruefZifferZahlungsReferenzErmittler::GetPruefZifferAsString(const Y_LStringW& ziffern) {
  return MakeString(GetPruefZiffer(ziffern));
}

bool Y_PruefZifferZahlungsReferenzErmittler::CheckZiffern(const Y_LStringW& ziffern, int laenge) {
  // The length is tested first and one error at most is added. With laenge 0 an empty text passes.
  if (laenge && ziffern.Length() != laenge)
    m_error.AddTailError(ziffern + L" hasn't the correct length of " + MakeString(laenge) + L" chars!");
  else if (!std::ranges::all_of(std::wstring_view(ziffern), YIsDigit))
    m_error.AddTailError(ziffern + L" contains non-numeric signs!");
  else return true;
  return false;
}

int Y_EdiGarrowZahlungsReferenzErmittler::GetPruefZiffer(const Y_LStringW& ziffern) {
  if (!CheckZiffern(ziffern, 0)) return 0;
  if (std::int64_t zahl = 0; ziffern.ToInt64(zahl)) return int(zahl % 97);
  m_error.AddTailError(ziffern + L" error converting to number!");
  return 0;
}

Y_LStringW Y_EdiGarrowZahlungsReferenzErmittler::GetPruefZifferAsString(const Y_LStringW& ziffern) {
  // Keeps the width at two: 105 modulo 97 is 8 and becomes 08.
  return PadWithZeros(MakeString(GetPruefZiffer(ziffern)), 2);
}

Y_LStringW Y_EdiGarrowZahlungsReferenzErmittler::GetReferenz(const IBeleg& rechnung) {
  return GetPruefZifferAsString(rechnung.GetBelegNummer());
}

int Y_BelvoZahlungsReferenzErmittler::GetPruefZiffer(const Y_LStringW& ziffern) {
  static constexpr int gewichte[] = {7, 1, 3};
  return CheckZiffern(ziffern, 19) ? Modulo10(ziffern, [](int ziffer, int i) { return ziffer * gewichte[i % 3]; }) : 0;
}

Y_LStringW Y_BelvoZahlungsReferenzErmittler::GetReferenz(const IBeleg& rechnung) {
  // Ten fixed digits and nine of the number make the 19 that GetPruefZiffer demands. Number 12345
  // gives 0010662001000012345, a weighed sum of 115 and so the check digit 5.
  const Y_LStringW ziffern = L"0010662001" + PadWithZeros(rechnung.GetBelegNummer(), 9);
  return ziffern + GetPruefZifferAsString(ziffern);
}

int Y_SarvoZahlungsReferenzErmittler::GetPruefZiffer(const Y_LStringW& ziffern) {
  // Doubles the digits at odd places counted from 0 and adds the digits of the product: 7 becomes
  // 14 and counts 5. With 14 digits the last one is doubled, as Luhn requires, so the fixed length
  // matters.
  const auto luhn = [](int ziffer, int i) { return i % 2 ? ziffer * 2 / 10 + ziffer * 2 % 10 : ziffer; };
  return CheckZiffern(ziffern, 14) ? Modulo10(ziffern, luhn) : 0;
}

Y_LStringW Y_SarvoZahlungsReferenzErmittler::GetReferenz(const IBeleg& rechnung) {
  // Neither number is padded; unless both together have 14 digits, an error is noted. The
  // beginning is added afterwards because it is not numeric.
  const Y_LStringW ziffern = rechnung.GetBelegNummer() + rechnung.GetVorgangsGpNummer();
  return L"+71<" + ziffern + GetPruefZifferAsString(ziffern);
}
