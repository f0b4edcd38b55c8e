#pragma once

// The ways on which pieces move. Their rules are tables in YPositionsStatusUebergabe.cpp (for one piece) and in
// YPositionsStatusManager.cpp (how many). The lists here give the operations of both classes their names.

// Into which kind of document pieces are passed on.
enum class Y_Uebergabe {
  Angebot,
  Auftrag,
  HauptAuftrag,
  TeilAuftrag,
  BetriebsAuftrag,
  Lieferschein,
  Vertrag,
  Gutschrift,
  Rechnung,
  AbschlagsZahlung,
  TeilRechnung,
  SchlussRechnung,
  RechnungAusHauptAuftrag  // a main order bills its pieces apart from passing them on
};
// The source only marks its pieces, or it is done with them and may discard the rest.
#define Y_UEBERGABEN_MIT_MARKE(K) K(BetriebsAuftrag) K(Gutschrift) K(Lieferschein) K(Vertrag)
#define Y_UEBERGABEN_MIT_REST(K) K(Angebot) K(Auftrag) K(HauptAuftrag) K(TeilAuftrag)
#define Y_UEBERGABEN_IN_RECHNUNGEN(K)                           \
  K(InAbschlagsZahlung, AbschlagsZahlung)                       \
  K(InRechnung, Rechnung)                                       \
  K(InSchlussRechnung, SchlussRechnung)                         \
  K(InTeilRechnung, TeilRechnung)                               \
  K(AusHauptAuftragInAbschlagsZahlung, RechnungAusHauptAuftrag) \
  K(AusHauptAuftragInSchlussRechnung, RechnungAusHauptAuftrag)  \
  K(AusHauptAuftragInTeilRechnung, RechnungAusHauptAuftrag)
// The receiving side; some can show pieces that an earlier invoice has billed.
#define Y_UEBERNAHMEN(K) Y_UEBERGABEN_MIT_MARKE(K) Y_UEBERGABEN_MIT_REST(K) K(Rechnung)
#define Y_UEBERNAHMEN_MIT_KOPIE(K) K(AbschlagsZahlung) K(SchlussRechnung) K(TeilRechnung)

// To which kind of predecessor a successor hands pieces back, and from which kind of successor that one takes them.
#define Y_RUECKGABEN(K) \
  K(AbschlagsZahlung) K(Angebot) K(Auftrag) K(HauptAuftrag) K(Lieferschein) K(Lv) K(Rechnung) K(SchlussRechnung) K(TeilRechnung)
#define Y_RUECKNAHMEN(K) \
  K(Auftrag) K(BetriebsAuftrag) K(Gutschrift) K(Lieferschein) K(Rechnung) K(RechnungInHauptAuftrag) K(Vertrag)
#define Y_ART(Art) Art,
enum class Y_Rueckgabe { Y_RUECKGABEN(Y_ART) };
enum class Y_Ruecknahme { Y_RUECKNAHMEN(Y_ART) };
#undef Y_ART
