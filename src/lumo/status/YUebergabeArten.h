#pragma once

// The ways on which pieces move. Their rules are tables in YPositionsStatusUebergabe.cpp (for one piece) and in
// YPositionsStatusManager.cpp (how many).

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

// To which kind of predecessor a successor hands pieces back, and from which kind of successor that one takes them.
enum class Y_Rueckgabe {
  AbschlagsZahlung,
  Angebot,
  Auftrag,
  HauptAuftrag,
  Lieferschein,
  Lv,
  Rechnung,
  SchlussRechnung,
  TeilRechnung
};
enum class Y_Ruecknahme {
  Auftrag,
  BetriebsAuftrag,
  Gutschrift,
  Lieferschein,
  Rechnung,
  RechnungInHauptAuftrag,
  Vertrag
};
