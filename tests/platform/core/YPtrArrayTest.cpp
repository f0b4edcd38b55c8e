/*
 * Checks a pointer list that can own some elements and merely refer to others. Most of it is a
 * table: a list is built from letters, changed by one function, and then compared as text together
 * with the letters deleted on the way. When the list dies, the small letters left in it must be
 * deleted once each and the capitals not at all. Separate tests cover copying and walking.
 */
#include "platform/core/YPtrArray.h"

#include <gtest/gtest.h>

#include "platform/core/YArchive.h"

namespace {
// An element is a letter. The list owns the small ones and only refers to the capital ones.
struct Letter {
  static inline std::string gone;  // those deleted, in order
  explicit Letter(char l) : letter(l) {}
  Letter(const Letter&) = default;
  virtual ~Letter() { gone += letter; }
  Y_ID GetKid() const { return Y_ID(letter); }
  Y_LStringW GetText() const { return Y_LStringW(std::wstring(1, wchar_t(letter))); }
  char letter;
};
std::unique_ptr<Letter> pCreateElementCopy(const Letter& letter) { return std::make_unique<Letter>(letter); }

using Letters = Y_PtrArray<Letter>;
Letter s_capitals[] = {Letter('A'), Letter('B'), Letter('C'), Letter('D'), Letter('E')};

// The type handed over decides ownership: a raw pointer is a reference to a static capital, a
// unique_ptr gives the element to the list. Capitals must lie within A to E, the extent of
// s_capitals.
Y_ListElement<Letter> New(char letter) {
  if (letter < 'a') return &s_capitals[letter - 'A'];
  return std::make_unique<Letter>(letter);
}
Letters Make(std::string_view letters) {
  Letters list;
  for (char letter : letters) list.AddTail(New(letter));
  return list;
}
std::string Text(const Letters& list) {
  std::string text;
  for (const Letter* letter : list) text += letter->letter;
  return text;
}
Y_ListPos At(int index) { return Y_ListPos(index); }
// Uses the same letter codes as GetKid, so Kids("ca") names the elements c and a, in that order.
Y_Kid_Array Kids(std::string_view letters) {
  Y_Kid_Array kids;
  for (char letter : letters) kids.AddTail(Y_ID(letter));
  return kids;
}

// answer is what change returns, and gone lists what was deleted during the change alone, not at
// the end of the list.
struct Case {
  const char* name;
  std::string_view before;
  std::function<bool(Letters&)> change;
  bool answer;
  std::string_view after, gone;
};
// Move positions count in the list before the move: taking 1 and 4 of abCde to 3 puts b and e in
// front of d, giving aCbed. If the target is itself moved, the place before it counts, so b of abc
// moved to itself gives bac. Ordering puts the named elements at the end in the given order, and a
// missing or repeated id must leave the list untouched.
const Case s_cases[] = {
    {"add", "b", [](auto& l) { return l.AddHead(New('A')) && l.AddTail(New('c')); }, true, "Abc", ""},
    {"add null", "b", [](auto& l) { return l.AddTail(nullptr) || l.AddHead(std::unique_ptr<Letter>()); }, false, "b",
     ""},
    {"insert", "ad", [](auto& l) { return l.InsertBefore(At(1), New('b')) && l.InsertAfter(At(1), New('C')); }, true,
     "abCd", ""},
    {"insert outside", "b", [](auto& l) { return l.InsertAfter({}, New('a')) && l.InsertBefore(At(9), New('c')); },
     true, "abc", ""},
    {"remove owned", "aBc", [](auto& l) { return l.RemoveAt(At(0)); }, true, "Bc", "a"},
    {"remove referenced", "aBc", [](auto& l) { return l.RemoveAt(At(1)); }, true, "ac", ""},
    {"remove outside", "ab", [](auto& l) { return l.RemoveAt({}) || l.RemoveAt(At(2)); }, false, "ab", ""},
    {"remove last and all", "aBcd",
     [](auto& l) {
       // Deletes d; RemoveAll then deletes a and c but not the referenced B, which gives dac.
       l.RemoveLast();
       l.RemoveAll();
       // The list is empty by now, and the call must do nothing.
       l.RemoveLast();
       return true;
     },
     true, "", "dac"},
    {"update", "abc", [](auto& l) { return l.UpdateAt(At(1), New('D')) != nullptr; }, true, "aDc", "b"},
    {"update by itself", "abc", [](auto& l) { return l.UpdateAt(At(1), l.pElement(1)) != nullptr; }, true, "abc", ""},
    {"update by its owner", "a",
     [](auto& l) {
       auto owner = std::make_unique<Letter>('b');
       // The list first only refers to b. The update then hands it the owner of the same object,
       // which must turn the reference into ownership without deleting b.
       l.AddTail(owner.get());
       return l.UpdateAt(At(1), std::move(owner)) != nullptr;
     },
     true, "ab", ""},
    {"update outside", "ab", [](auto& l) { return l.UpdateAt(At(2), New('x')) != nullptr; }, false, "ab", "x"},
    {"extract owned", "aBc", [](auto& l) { return l.ExtractAliveAt(At(0))->letter == 'a'; }, true, "Bc", "a"},
    {"extract referenced", "aBc", [](auto& l) { return l.ExtractAliveAt(At(1)) == nullptr; }, true, "ac", ""},
    {"add list", "aB",
     [](auto& l) {
       Letters o = Make("cD");
       // The source must end up empty, or both lists would delete c.
       l.AddTailList(std::move(o));
       return o.IsEmpty();
     },
     true, "aBcD", ""},
    {"assign", "ab",
     [](auto& l) {
       Letters o = Make("cD");
       l = std::move(o);
       return true;
     },
     true, "cD", "ab"},

    {"swap", "aBcd", [](auto& l) { return l.SwapElements(At(3), At(1)); }, true, "adcB", ""},
    {"swap outside", "ab", [](auto& l) { return l.SwapElements(At(0), At(2)); }, false, "ab", ""},
    {"move", "abCde", [](auto& l) { return l.MoveElementsTo({At(1), At(4)}, At(3)); }, true, "aCbed", ""},
    {"move to the head", "abCde", [](auto& l) { return l.MoveElementsTo({At(1), At(4)}, At(0)); }, true, "beaCd", ""},
    {"move down", "abcdef", [](auto& l) { return l.MoveElementsTo({At(1), At(3)}, At(5)); }, true, "acebdf", ""},
    {"move to itself", "abc", [](auto& l) { return l.MoveElementsTo({At(1)}, At(1)); }, true, "bac", ""},
    {"move first to itself", "abc", [](auto& l) { return l.MoveElementsTo({At(0)}, At(0)); }, true, "abc", ""},
    {"move outside", "abc", [](auto& l) { return l.MoveElementsTo({At(0)}, At(3)); }, false, "abc", ""},
    {"move to the end", "aBcd",
     [](auto& l) {
       l.MoveElementsToEnd({At(0), At(2)});
       return true;
     },
     true, "Bdac", ""},
    {"order", "aBcd", [](auto& l) { return l.OrderElements(Kids("ca"), &Letter::GetKid); }, true, "Bdca", ""},
    {"order, one missing", "abc", [](auto& l) { return l.OrderElements(Kids("cx"), &Letter::GetKid); }, false, "abc",
     ""},
    {"order, one twice", "abc", [](auto& l) { return l.OrderElements(Kids("cc"), &Letter::GetKid); }, false, "abc", ""},

    {"sort", "cAbD",
     [](auto& l) {
       // Compares plain character codes, so the capitals come before the small letters.
       l.Sort(&Letter::letter);
       return true;
     },
     true, "ADbc", ""},
    {"sort, case ignored, stable", "caBbAC",
     [](auto& l) {
       // Letters that differ only in case count as equal and keep their old order: a stood before
       // A, but B before b.
       l.Sort(&Letter::GetText, Y_LessNoCase{});
       return true;
     },
     true, "aABbcC", ""},
    {"add sorted", "acc",
     [](auto& l) {
       // A new element goes behind those equal to it, so C lands after both c.
       return l.AddSorted(New('b'), &Letter::letter) && l.AddSorted(New('C'), &Letter::GetText, Y_LessNoCase{});
     },
     true, "abccC", ""},
    {"remove while walking", "abBcd",
     [](auto& l) {
       // A fresh position stands before the first element, so pNext begins with element 0.
       Y_ListPos pos;
       while (Letter* letter = l.pNext(pos)) {
         if (letter->letter == 'c') continue;
         l.RemoveAt(pos);
         // After the removal the position already holds the following element. Stepping back lets
         // the next pNext return that one instead of skipping it.
         l.pPrev(pos);
       }
       return l.IsAfterLast(pos);
     },
     true, "c", "abd"},
};

TEST(YPtrArrayTest, ChangesKeepOrderAndOwners) {
  for (const Case& c : s_cases) {
    SCOPED_TRACE(c.name);
    std::string owned;
    {
      Letters list = Make(c.before);
      // Forgets anything deleted while the list was built, so that only the change is measured.
      Letter::gone.clear();
      EXPECT_EQ(c.change(list), c.answer);
      EXPECT_EQ(Text(list), c.after);
      EXPECT_EQ(Letter::gone, c.gone);
      Letter::gone.clear();
      // Small letters still in the list are owned by it, and its destructor must delete them in
      // list order.
      for (char letter : c.after) owned += letter >= 'a' ? std::string(1, letter) : "";
    }
    EXPECT_EQ(Letter::gone, owned);  // each once, and none that the list only referred to
  }
}

TEST(YPtrArrayTest, CopiesOwnedElementsAndSharesReferences) {
  const Letters list = Make("aB");
  Letters copy = list;
  EXPECT_NE(copy.pFirst(), list.pFirst());
  EXPECT_EQ(copy.pLast(), list.pLast());
  copy.pFirst()->letter = 'x';
  EXPECT_EQ(Text(list), "aB");
  // Assigning a list to itself must not release its elements before they are copied.
  copy = *&copy;
  EXPECT_EQ(Text(copy), "xB");
}

TEST(YPtrArrayTest, Walks) {
  const Letters list = Make("abc");
  // Starts at a fresh position and writes a dash for each null, so the text shows where a walk
  // ends and whether it starts again.
  const auto walk = [&](Letter* (*step)(const Letters&, Y_ListPos&), int steps) {
    std::string text;
    for (Y_ListPos pos; steps > 0; --steps) {
      const Letter* letter = step(list, pos);
      text += letter ? letter->letter : '-';
    }
    return text;
  };
  EXPECT_EQ(walk([](auto& l, auto& pos) { return l.pNext(pos); }, 5), "abc--");
  // Going back past the first element gives null once and then starts again at the last, while
  // pNext stays at the end. The two cycling walks wrap around without a null between.
  EXPECT_EQ(walk([](auto& l, auto& pos) { return l.pPrev(pos); }, 5), "cba-c");
  EXPECT_EQ(walk([](auto& l, auto& pos) { return l.pCycleF(pos); }, 5), "abcab");
  EXPECT_EQ(walk([](auto& l, auto& pos) { return l.pCycleB(pos); }, 5), "cbacb");

  Y_ListPos pos;
  EXPECT_EQ(list.pFind(&Letter::GetKid, Y_ID('b'), pos), list.pElement(1));
  EXPECT_EQ(pos, At(1));
  EXPECT_EQ(list.pFind(&Letter::GetKid, Y_ID('x'), pos), nullptr);
  // A search without a result puts the position back before the first element, rather than leaving
  // it at the last hit.
  EXPECT_TRUE(list.IsBeforeFirst(pos));
  EXPECT_EQ(list.pFindNCString(&Letter::GetText, L"C"), list.pLast());
  const Letters empty;
  EXPECT_FALSE(empty.pFirst() || empty.pLast() || empty.pNext(pos) || empty.pPrev(pos) || empty.pCycleB(pos));
}
}  // namespace
