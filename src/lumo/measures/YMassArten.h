/*
 * Generates the final measure classes from one macro; each adds to the base of its kind its Is
 * query, its dimension data, a copy of its own type and its visitor call.
 */
#pragma once
#include "lumo/measures/YAufmassListenMass.h"
#include "lumo/measures/YEinzelMass.h"
#include "lumo/measures/YFormelMass.h"

// The measures that exist: three kinds of four dimensions.
#define Y_MASS(Kind, Dim)                                                                                    \
  class Y_##Kind##Dim final : public Y_##Kind {                                                              \
    Y_CLASS(Y_##Kind##Dim)                                                                                   \
    using Y_##Kind::Y_##Kind;                                                                                \
    bool Is##Dim() const override { return true; }                                                           \
    const Y_MassDimension& GetDimension() const override;                                                    \
    std::unique_ptr<IMass> CreateCopy() const override { return std::make_unique<Y_##Kind##Dim>(*this); }    \
    bool Accept(IMassVisitor& visitor) override { return visitor.Visit##Kind##Dim(*this); }                  \
  };
// For a dimension Foo, Y_MASS(EinzelMass, Foo) gives Y_EinzelMassFoo, derived from Y_EinzelMass,
// whose Accept calls VisitEinzelMassFoo; so IMassVisitor needs a matching method for each class.
Y_DIMENSIONEN(Y_MASS, EinzelMass)
Y_DIMENSIONEN(Y_MASS, FormelMass)
Y_DIMENSIONEN(Y_MASS, AufmassListenMass)
#undef Y_MASS
