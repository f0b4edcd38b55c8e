/*
 * Gives each of the six scopes a set of named getters that keep no data and forward to the
 * deriving price class. The first macro builds eight getters for a scope from the names listed for
 * it. After its #undef, a second macro of the same name is handed to Y_ANTEILE once for each scope
 * and joins the prefixes it receives with the scope's name. As members of a template, the bodies
 * are instantiated only when used, so a changed accessor in the price class may show up only where
 * a getter is called.
 */
#pragma once
#include "lumo/positionprice/YPreisBereich.h"
#include "lumo/prices/YPreisAnteilNames.h"
#include "platform/core/XDataType.h"
#include "platform/trade/YPreis.h"

// The long names under which hosts read what a scope adds to the price of a position. GetEpAnteil, GetGpAnteil and
// GetAnteil answer them.
template <class Preis>
class Y_PositionsPreisNames {
  using S = Y_PreisBereich;
  // The cast is valid only if Preis is the very class that derives from this one, as
  // Y_PositionsPreis does. Its GetAnteil, GetEpAnteil and GetGpAnteil must be accessible from
  // here.
  const Preis& Self() const { return static_cast<const Preis&>(*this); }

 public:
  // The amount for one piece of the position and for all, under two names each; what of it is for installation; the
  // percentages of discount and rent
#define Y_NAMED(Bereich, EpAnteil, GpAnteil, Betrag, GpBetrag, EpMontage, GpMontage, Rabatt, Miete)      \
  Y_Preis EpAnteil() const { return Self().GetEpAnteil(S::Bereich); }                                    \
  Y_Preis GpAnteil() const { return Self().GetGpAnteil(S::Bereich); }                                    \
  Y_Preis Betrag() const { return Self().GetEpAnteil(S::Bereich); }                                      \
  Y_Preis GpBetrag() const { return Self().GetGpAnteil(S::Bereich); }                                    \
  Y_Preis EpMontage() const { return Self().GetEpAnteil(Y_PreisKomponente::Montage, S::Bereich); }       \
  Y_Preis GpMontage() const { return Self().GetGpAnteil(Y_PreisKomponente::Montage, S::Bereich); }       \
  X_Double Rabatt() const { return Self().GetAnteil(S::Bereich).GetRabattProzent(); }                    \
  X_Double Miete() const { return Self().GetAnteil(S::Bereich).GetMietProzent(); }
  // The names go by place, in the order of the macro's parameters; two swapped ones still compile
  // and then answer with each other's figure. GetVerrechnetenZubehoerBetrag calls
  // GetEpAnteil(VerrechnetesZubehoer), just as GetEpAnteilVerrechnetesZubehoer does, and the GetGp
  // names give the amount for all pieces: 20 for one reads 60 at 3 pieces. Discount and rent are
  // percentages taken straight from the share, so they have no second getter for the total.
  Y_NAMED(VerrechnetesZubehoer, GetEpAnteilVerrechnetesZubehoer, GetGpAnteilVerrechnetesZubehoer,
          GetVerrechnetenZubehoerBetrag, GetGpVerrechnetenZubehoerBetrag, GetMontageVerrechnetenZubehoerBetrag,
          GetGpMontageVerrechnetenZubehoerBetrag, GetRabattProzentZubehoerAnteil, GetMietProzentZubehoerAnteil)
  Y_NAMED(VerrechneteZuschlaege, GetEpAnteilVerrechneteZuschlaege, GetGpAnteilVerrechneteZuschlaege,
          GetVerrechnetenZuschlagBetrag, GetGpVerrechnetenZuschlagBetrag, GetMontageVerrechnetenZuschlagBetrag,
          GetGpMontageVerrechnetenZuschlagBetrag, GetRabattProzentZuschlagAnteil, GetMietProzentZuschlagAnteil)
  Y_NAMED(VerrechneteAnbauten, GetEpAnteilVerrechneteAnbauten, GetGpAnteilVerrechneteAnbauten,
          GetVerrechnetenAnbauBetrag, GetGpVerrechnetenAnbauBetrag, GetMontageVerrechnetenAnbauBetrag,
          GetGpMontageVerrechnetenAnbauBetrag, GetRabattProzentAnbauAnteil, GetMietProzentAnbauAnteil)
  Y_NAMED(AuszuweisendesZubehoer, GetEpAnteilAuszuweisendesZubehoer, GetGpAnteilAuszuweisendesZubehoer,
          GetAuszuweisendenZubehoerBetrag, GetGpAuszuweisendenZubehoerBetrag, GetMontageAuszuweisendenZubehoerBetrag,
          GetGpMontageAuszuweisendenZubehoerBetrag, GetRabattProzentEinzelZubehoer, GetMietProzentEinzelZubehoer)
  Y_NAMED(AuszuweisendeZuschlaege, GetEpAnteilAuszuweisendeZuschlaege, GetGpAnteilAuszuweisendeZuschlaege,
          GetAuszuweisendenZuschlagBetrag, GetGpAuszuweisendenZuschlagBetrag, GetMontageAuszuweisendenZuschlagBetrag,
          GetGpMontageAuszuweisendenZuschlagBetrag, GetRabattProzentEinzelZuschlag, GetMietProzentEinzelZuschlag)
  Y_NAMED(AuszuweisendeAnbauten, GetEpAnteilAuszuweisendeAnbauten, GetGpAnteilAuszuweisendeAnbauten,
          GetAuszuweisendenAnbauBetrag, GetGpAuszuweisendenAnbauBetrag, GetMontageAuszuweisendenAnbauBetrag,
          GetGpMontageAuszuweisendenAnbauBetrag, GetRabattProzentEinzelAnbau, GetMietProzentEinzelAnbau)
#undef Y_NAMED

  // The same for each component
#define Y_NAMED(Bereich, Komponente, Ep, Gp)                                                                      \
  Y_Preis Ep##Bereich() const { return Self().GetEpAnteil(Y_PreisKomponente::Komponente, S::Bereich); }           \
  Y_Preis Gp##Bereich() const { return Self().GetGpAnteil(Y_PreisKomponente::Komponente, S::Bereich); }
  Y_ANTEILE(Y_NAMED, VerrechnetesZubehoer)
  Y_ANTEILE(Y_NAMED, VerrechneteZuschlaege)
  Y_ANTEILE(Y_NAMED, VerrechneteAnbauten)
  Y_ANTEILE(Y_NAMED, AuszuweisendesZubehoer)
  Y_ANTEILE(Y_NAMED, AuszuweisendeZuschlaege)
  Y_ANTEILE(Y_NAMED, AuszuweisendeAnbauten)
#undef Y_NAMED
};
