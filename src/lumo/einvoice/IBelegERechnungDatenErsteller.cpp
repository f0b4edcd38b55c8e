/*
 * Leads the five kinds of invoice and credit note to the one VisitBeleg of a country's creator,
 * and answers false for a null document. The document headers are needed because the conversion to
 * IBeleg requires the complete types.
 */
#include "lumo/einvoice/IBelegERechnungDatenErsteller.h"

#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YGutschrift.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/documents/YSchlussRechnung.h"
#include "lumo/documents/YTeilRechnung.h"

using Ersteller = IBelegERechnungDatenErsteller;

bool Ersteller::VisitRechnung(Y_Rechnung* beleg) { return beleg && VisitBeleg(*beleg); }
bool Ersteller::VisitAbschlagsZahlung(Y_AbschlagsZahlung* beleg) { return beleg && VisitBeleg(*beleg); }
bool Ersteller::VisitGutschrift(Y_Gutschrift* beleg) { return beleg && VisitBeleg(*beleg); }
bool Ersteller::VisitTeilRechnung(Y_TeilRechnung* beleg) { return beleg && VisitBeleg(*beleg); }
bool Ersteller::VisitSchlussRechnung(Y_SchlussRechnung* beleg) { return beleg && VisitBeleg(*beleg); }
