#pragma once
#include "lumo/fwd.h"
#include "platform/core/YError.h"
#include "platform/core/YObject.h"

// Finds the payment reference of a document by the scheme of its terms of payment.
class Y_BelegZahlBedManager : public IObject {
  Y_CLASS(Y_BelegZahlBedManager)
  bool ErmittleZahlungsReferenz(const Y_Zahlung* zahlung, Y_LStringW& referenz, const Y_FormatContext& context);
  Y_Error& GetError() { return m_error; }

 private:
  Y_Error m_error;
};
