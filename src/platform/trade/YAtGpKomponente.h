/*
 * Lists the components of a GP: its postal, delivery and invoice addresses, its conditions, the
 * text schemas for positions and documents, sales territory, representative, settings and terms of
 * payment. The test methods begin with Ist here, not with Is.
 */
#pragma once
#include "platform/appfw/IEnum.h"

#define Y_AT_GPKOMPONENTE(V) \
  V(Anschrift, IstAnschrift, L"GPKOMPONENTE_ANSCHRIFT", 1) \
  V(Lieferanschrift, IstLieferanschrift, L"GPKOMPONENTE_LIEFERANSCHRIFT", 2) \
  V(Rechnungsanschrift, IstRechnungsanschrift, L"GPKOMPONENTE_RECHNUNGSANSCHRIFT", 3) \
  V(Kondition, IstKondition, L"GPKOMPONENTE_KONDITION", 4) \
  V(PostextSchema, IstPostextSchema, L"GPKOMPONENTE_POSTEXTSCHEMA", 5) \
  V(BelegTextSchema, IstBelegTextSchema, L"GPKOMPONENTE_BELEGTEXTSCHEMA", 6) \
  V(Vertriebsgebiet, IstVertriebsgebiet, L"GPKOMPONENTE_VERTRIEBSGEBIET", 7) \
  V(Vertreter, IstVertreter, L"GPKOMPONENTE_VERTRETER", 8) \
  V(Einstellung, IstEinstellung, L"GPKOMPONENTE_EINSTELLUNG", 9) \
  V(Zahlungsbedingung, IstZahlungsbedingung, L"GPKOMPONENTE_ZAHLUNGSBEDINGUNG", 10)
Y_ENUM(Y_AtGpKomponente, Y_AT_GPKOMPONENTE)
