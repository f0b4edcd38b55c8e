#pragma once
#include "lumo/documents/IBelegVisitor.h"
#include "platform/core/XDataType.h"
#include "platform/core/YError.h"
#include "platform/trade/YAtLangtextExportFormat.h"
#include "platform/trade/YAtPictureExportFormat.h"

// Builds the electronic invoice of one country as a tree, which the host writes as XML. One creator serves one run.
class IBelegERechnungDatenErsteller : public IBelegVisitor {
 public:
  // For invoices of all kinds and credit notes; of any other document nothing is written. The settings are the archive
  // of the country's export settings, or null for the defaults. The two formats change nothing: texts are plain, and
  // there are no pictures.
  virtual bool DoWork(IBeleg* beleg, const Y_LumoAnsicht& ansicht, const Y_AtLangtextExportFormat& langtextFormat,
                      const Y_AtPictureExportFormat& bildFormat, const X_Blob& settings) = 0;
  virtual Y_Error& GetError() = 0;
  virtual Y_Error& GetHint() = 0;  // what the user should know of an invoice that succeeded

  bool VisitRechnung(Y_Rechnung* beleg) override;
  bool VisitAbschlagsZahlung(Y_AbschlagsZahlung* beleg) override;
  bool VisitGutschrift(Y_Gutschrift* beleg) override;
  bool VisitTeilRechnung(Y_TeilRechnung* beleg) override;
  bool VisitSchlussRechnung(Y_SchlussRechnung* beleg) override;

 protected:
  virtual bool VisitBeleg(IBeleg& beleg) = 0;  // where those five arrive
};
