/*
 * Builds the files as nested strings, without an XML library. Wert wraps content in an element,
 * Mass and Zeile are put together from Wert, and the functions for single kinds of line hand Zeile
 * their element name and what only they carry. The longer overloads of Bestellung and Orgadata set
 * Kopf before a posliste of finished lines; the shorter ones supply fixed sample lines. Nothing is
 * kept between calls, so the same arguments give the same bytes.
 */
#pragma once
#include <string>

// What other programs send to the customer K-100 of TestVorgang: plain XML, without marks of types.
namespace FremdeDateien {
// inhalt goes in as it stands, because it is often markup from further calls; a caller with "&" or
// "<" in plain text has to escape it first. Wert("stk", "2") gives "<stk>2</stk>" and a line feed,
// and an empty inhalt still gives both tags.
inline std::string Wert(const std::string& name, const std::string& inhalt) {
  return "<" + name + ">" + inhalt + "</" + name + ">\n";
}

// The figure goes in twice, as mass and as mass_formel, so that value and formula agree: for
// "1200" both hold 1200, with "mm" between them.
inline std::string Mass(const std::string& dimension, const std::string& wert, const std::string& einheit = "mm") {
  return Wert(dimension, Wert("mass", wert) + Wert("einheit", einheit) + Wert("mass_formel", wert));
}

// A line of one unit a piece
inline std::string Zeile(const std::string& klasse, const std::string& nr, int stueck, const std::string& preis,
                         const std::string& weiteres) {
  // The number of pieces stands in stk alone; menge remains 1 even for four handles. weiteres must
  // be finished markup, as it lands inside the element.
  return Wert(klasse, Wert("nr", nr) + Wert("stk", std::to_string(stueck)) + Wert("a_preis", preis) +
                          Wert("menge", "1") + Wert("einheit", "Stck") + weiteres);
}

inline std::string Artikel(const std::string& pos, const std::string& nr, int stueck, const std::string& preis) {
  return Zeile("y_artikelentry", nr, stueck, preis, Wert("pos", pos) + "<masse/><posextliste/><zubliste/>");
}

// Numbered by zub where an article has pos, and fixed at one piece.
inline std::string Zubehoer(const std::string& zub, const std::string& nr, const std::string& preis) {
  return Zeile("y_zubehoerentry", nr, 1, preis, Wert("zub", zub) + "<masse/>");
}

// Gives sibling elements without a root of their own, so it only makes sense inside a line. Width
// and height appear twice, with unit and formula in masse and as bare figures in technik_update;
// both come from the same arguments and cannot drift apart.
inline std::string Bauplan(const std::string& klasse, const std::string& breite, const std::string& hoehe) {
  return Wert("masse", Mass("breite", breite) + Mass("hoehe", hoehe)) + Wert("auswertbasis_art", "SHOP") +
         Wert("teckey_t", "Fenster") + Wert("teckey_module", "fensterbau") + Wert("teckey_section", "kunststoff") +
         Wert("teckey_class", klasse) + Wert("technik_update", Wert("breite", breite) + Wert("hoehe", hoehe));
}

inline std::string Fenster(const std::string& pos, const std::string& breite, const std::string& hoehe, int stueck,
                           const std::string& preis, const std::string& zubehoer = "") {
  // zubehoer is the joined markup of any number of Zubehoer calls. Without one, an empty zubliste
  // element remains.
  return Zeile("y_konstruktionsentry", "FEST", stueck, preis,
               Wert("pos", pos) + Bauplan("ELEMENT", breite, hoehe) + "<posextliste/>" + Wert("zubliste", zubehoer));
}

inline std::string Rollladen(const std::string& breite, const std::string& hoehe, const std::string& preis) {
  return Zeile("y_anbauentry", "ROLL", 1, preis, Bauplan("ROLL", breite, hoehe) + Wert("servicebased", "false"));
}

// Also a run of siblings, not one element. Number, name and vorgang_uuid are fixed, so an order
// and a quote made here carry the same ones.
inline std::string Kopf(const std::string& quelle, const std::string& partner) {
  return Wert("header", Wert("source", quelle) + Wert("gp_nr", partner)) + Wert("ma_isocode", "EUR") +
         Wert("ma_nachkommastellen", "2") + Wert("ma_isosprachcode", "de") + Wert("beleg_nr", "F-77") +
         Wert("beleg_bez", "Haus am See") + Wert("vorgang_uuid", "4711");
}

// quelle: "GUTMANN" or "WEBSHOP"
inline std::string Bestellung(const std::string& quelle, const std::string& positionen) {
  return Wert("y_eingehendebestellung",
              Wert("version", "1") + Kopf(quelle, "K-100") +
                  Wert("lieferadr", Wert("name", "Baustelle") + Wert("ort", "Lindau") + Wert("telefon", "0711 1234")) +
                  Wert("y_liefertermin", "2027-03-15") + Wert("notiz", Wert("langtext", "Bitte anrufen")) +
                  Wert("posliste", positionen));
}

// Two windows at 480.00 with a handle at 11.00 each, an article that nobody knows, and four handles at 12.00
inline std::string Bestellung(const std::string& quelle) {
  return Bestellung(quelle, Fenster("1", "1200", "1400", 2, "480", Zubehoer("1", "GRIFF", "11")) +
                                Artikel("2", "UNBEKANNT", 1, "99") + Artikel("3", "GRIFF", 4, "12"));
}

// Three doors at 1,500.00 that were calculated there
inline std::string Tuer(const std::string& pos, const std::string& nr) {
  std::string werte = Wert("pos", pos) + Wert("preismodus", "AUSTAUSCH") + Wert("aufmass", "false") +
                      Wert("vermassung", "ARTMASSE_OHNE") + Wert("kurzbez", "Tür") + "<masse/>";
  // All three prices get the 1500 that a_preis has too, while ek_preis below differs with 900, so
  // that a mix-up of purchase and sales price shows.
  for (const char* key : {"l_preis", "vk_preis", "grd_preis"}) werte += Wert(key, "1500");
  return Zeile("y_freeartikelentry", nr, 3, "1500",
               werte + Wert("ek_preis", "900") + Wert("mat_kst_profil_a", "900") + Wert("rab_betrag", "0"));
}

inline std::string Orgadata(const std::string& partner, const std::string& positionen) {
  return Wert("y_eingehenderaustauschbeleg",
              Wert("version_y_belegtransferdatenersteller", "11") +
                  Wert("version_y_postabtransferdatenersteller", "1") + Kopf("ORGADATA", partner) +
                  Wert("ref_beleg_art", "VKBELEGART_10_ANGEBOT") + Wert("posliste", positionen));
}

// A text, the doors, and an article that nobody knows
inline std::string Orgadata(const std::string& partner = "logikal") {
  return Orgadata(partner, Wert("y_textentry", Wert("stk", "1") + Wert("pos", "T1") + Wert("langtext", "Erdgeschoss")) +
                               Tuer("1", "SONDER") + Tuer("2", "UNBEKANNT"));
}
}  // namespace FremdeDateien
