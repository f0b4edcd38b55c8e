/*
 * Lists the components of a sales document, from dates, addresses and texts to settings,
 * surcharges, terms of payment, requirements and notes. GetBelegCopyAvaileableKomponents asks a
 * default object for the enum's values.
 */
#pragma once
#include "platform/appfw/IEnum.h"
#include "platform/core/YObjArray.h"

#define Y_AT_VKBELEGKOMPONENTE(V) \
  V(Termine, IstTermine, L"BELEGKOMPONENTE_TERMINE", 1) \
  V(Anschrift, IstAnschrift, L"BELEGKOMPONENTE_ANSCHRIFT", 2) \
  V(Lieferanschrift, IstLieferanschrift, L"BELEGKOMPONENTE_LIEFERANSCHRIFT", 3) \
  V(Rechnungsanschrift, IstRechnungsanschrift, L"BELEGKOMPONENTE_RECHNUNGSANSCHRIFT", 4) \
  V(Vortext, IstVortext, L"BELEGKOMPONENTE_VORTEXT", 5) \
  V(Nachtext, IstNachtext, L"BELEGKOMPONENTE_NACHTEXT", 6) \
  V(Einstellung, IstEinstellung, L"BELEGKOMPONENTE_EINSTELLUNG", 7) \
  V(ZuAbschlag, IstZuAbschlag, L"BELEGKOMPONENTE_ZUABSCHLAG", 8) \
  V(Zahlungsbedingung, IstZahlungsbedingung, L"BELEGKOMPONENTE_ZAHLUNGSBEDINGUNG", 9) \
  V(Anforderung, IstAnforderung, L"BELEGKOMPONENTE_ANFORDERUNG", 10) \
  V(Notiz, IstNotiz, L"BELEGKOMPONENTE_NOTIZ", 11)
class Y_AtVkBelegKomponente final : public IEnum {
  /* The copy list has no selection of its own: a value added to the macro is offered for copying
     as well. */
  Y_ENUM_BODY(Y_AtVkBelegKomponente, Y_AT_VKBELEGKOMPONENTE, true)
  static bool GetBelegCopyAvaileableKomponents(Y_String_Array& keys);
};
