#pragma once
#include <bitset>

#include "lumo/documents/IBeleg.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/trade/YBelegTermin.h"

// Where a kind of document answers otherwise than Y_Beleg would.
enum class Y_BelegEigenart : std::uint8_t {
  MitActivity,  // activity 1: is the cutting of bars optimised?
  MitKapaPlanung,
  MitReferenz,
  MitNachtraegen,  // it looks for supplements and for positions on demand
  MitVarianten,
  OhneUebernommene,  // it denies having these four
  OhneVerrechneteRabatte,
  OhneTechnik,
  OhneSummen,
  OhneZuAbschlagImport,
  OhneZahlungsImport,
  AnschriftWieVorgaenger,  // its rule for the address holds only at its beginning
};

// What a new document takes from its process, beside currencies, VAT, usage, its text scheme and the lines of its
// totals.
enum class Y_BelegVorbelegung : std::uint8_t {
  Partner,
  Vertriebsgebiet,
  PartnerDerReferenz,    // both from its reference, if it has one
  Anschrift,             // with the contacts
  AnRechnungsAnschrift,  // in its place, if the company wants that and there is one
  AnLieferAnschrift,     // the same
  LandDesPartners,       // for such an address that has none
  WeitereAnschriften,    // for delivery and invoice
  Konditionen,           // discounts and calculation
  Konten,
  OhneMwst,
  Texte,          // before and after the positions
  PosTextSchema,  // the one for its kind
  PosTextSchemaDesVorgangs,
  Nachfassen,
  Gueltigkeit,
  Tour,
  PlanungsModule,
  Einstellungen,
  Zahlung,
  ZuAbschlaege,
};

template <class Enum>
class Y_EnumSet {
 public:
  Y_EnumSet(std::initializer_list<Enum> values = {}) {
    for (const Enum value : values) m_bits.set(std::size_t(value));
  }
  bool Has(Enum value) const { return m_bits[std::size_t(value)]; }
  Y_EnumSet Mit(const Y_EnumSet& other) const { return Y_EnumSet(m_bits | other.m_bits); }
  Y_EnumSet Ohne(const Y_EnumSet& other) const { return Y_EnumSet(m_bits & ~other.m_bits); }

 private:
  explicit Y_EnumSet(std::bitset<128> bits) : m_bits(bits) {}
  std::bitset<128> m_bits;
};

// A row of the table of the kinds of documents.
struct Y_BelegArtInfo {
  Y_AtVKBelegArt art = {};
  Y_EnumSet<Y_BelegFeature> features = {};
  Y_String_Array entries = {};  // the classes that it accepts
  Y_EnumSet<Y_BelegEigenart> eigenarten = {};

  // A new document
  std::vector<AT_BelegTermin> termine = {};
  std::uint32_t posTabModes = 0;
  Y_EnumSet<Y_BelegVorbelegung> vorbelegung = {};

  // Its exchange item names its reference, of one of these kinds; a required one may be named as none.
  std::vector<Y_AtVKBelegArt> referenzen = {};
  bool referenzVerlangt = false;

  // From a predecessor of this kind it takes these parts as that one's reference has them
  Y_AtVKBelegArt zwischenBeleg = {};
  Y_EnumSet<Y_BelegKopfTeil> ausDessenReferenz = {};

  bool Has(Y_BelegEigenart eigenart) const { return eigenarten.Has(eigenart); }
  bool Has(Y_BelegVorbelegung teil) const { return vorbelegung.Has(teil); }
  static const Y_BelegArtInfo& Get(const Y_AtVKBelegArt& art);  // of one of the twenty kinds
};
