#pragma once
#include "lumo/fwd.h"
#include "platform/core/YError.h"
#include "platform/core/YObject.h"

// The text that a customer quotes when he pays. After a failure the reference stays as it was.
class IZahlungsReferenzErmittler : public IObject {
  Y_CLASSNAME(IZahlungsReferenzErmittler)
  virtual Y_Error& GetError() = 0;
  virtual bool ErmittleZahlungsReferenz(const Y_Zahlung* zahlung, Y_LStringW& referenz,
                                        const Y_FormatContext& context) = 0;
};

class Y_ZahlungsReferenzErmittler : public IZahlungsReferenzErmittler {
  Y_CLASSNAME(Y_ZahlungsReferenzErmittler)
  Y_Error& GetError() override { return m_error; }

 protected:
  Y_Error m_error;
};

class Y_HandeingabeZahlungsReferenzErmittler : public Y_ZahlungsReferenzErmittler {
  Y_CLASS(Y_HandeingabeZahlungsReferenzErmittler)
  bool ErmittleZahlungsReferenz(const Y_Zahlung* zahlung, Y_LStringW& referenz, const Y_FormatContext&) override;
};

// The references with a check number, which only invoices get.
class Y_PruefZifferZahlungsReferenzErmittler : public Y_ZahlungsReferenzErmittler {
 public:
  bool ErmittleZahlungsReferenz(const Y_Zahlung* zahlung, Y_LStringW& referenz, const Y_FormatContext&) override;
  virtual int GetPruefZiffer(const Y_LStringW& ziffern) = 0;  // 0 and an error: not the digits that it needs
  virtual Y_LStringW GetPruefZifferAsString(const Y_LStringW& ziffern);

 protected:
  virtual Y_LStringW GetReferenz(const IBeleg& rechnung) = 0;
  bool CheckZiffern(const Y_LStringW& ziffern, int laenge);  // 0: any length
};

// The invoice number modulo 97, in two digits.
class Y_EdiGarrowZahlungsReferenzErmittler : public Y_PruefZifferZahlungsReferenzErmittler {
  Y_CLASS(Y_EdiGarrowZahlungsReferenzErmittler)
  int GetPruefZiffer(const Y_LStringW& ziffern) override;
  Y_LStringW GetPruefZifferAsString(const Y_LStringW& ziffern) override;

 protected:
  Y_LStringW GetReferenz(const IBeleg& rechnung) override;
};

// A fixed beginning, the invoice number in nine digits, and a check digit by the weights 7, 1, 3.
class Y_BelvoZahlungsReferenzErmittler : public Y_PruefZifferZahlungsReferenzErmittler {
  Y_CLASS(Y_BelvoZahlungsReferenzErmittler)
  int GetPruefZiffer(const Y_LStringW& ziffern) override;

 protected:
  Y_LStringW GetReferenz(const IBeleg& rechnung) override;
};

// A fixed beginning, invoice number and customer number, fourteen digits together, and Luhn's check digit.
class Y_SarvoZahlungsReferenzErmittler : public Y_PruefZifferZahlungsReferenzErmittler {
  Y_CLASS(Y_SarvoZahlungsReferenzErmittler)
  int GetPruefZiffer(const Y_LStringW& ziffern) override;

 protected:
  Y_LStringW GetReferenz(const IBeleg& rechnung) override;
};
