#pragma once
#include <gtest/gtest.h>
#include <random>
#include <vector>

// What a random walk draws: always the same from the same seed
class Wuerfel {
 public:
  explicit Wuerfel(unsigned saat) : m_saat(saat), m_zufall(saat) {}
  int Bis(std::size_t grenze) { return int(m_zufall() % grenze); }  // from 0 on, always below it
  int Zahl(int von, int bis) { return von + Bis(std::size_t(bis - von + 1)); }
  template <class T>
  T Eines(std::initializer_list<T> werte) {
    return werte.begin()[Bis(werte.size())];
  }
  template <class T>
  T Eines(const std::vector<T>& werte) {
    return werte[std::size_t(Bis(werte.size()))];
  }
  void VonVorn() { m_zufall.seed(m_saat); }

 private:
  const unsigned m_saat;
  std::mt19937 m_zufall;
};

// A fixture whose tests walk at random, each from the seed that is its parameter
template <class Fixture>
class Walk : public Fixture, public testing::WithParamInterface<unsigned>, public Wuerfel {
 protected:
  template <class... Werte>
  explicit Walk(const Werte&... werte) : Fixture(werte...), Wuerfel(GetParam()) {}
};
