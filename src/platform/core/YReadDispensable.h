#pragma once
#include <functional>

// Reads parts that their owner can do without: a value there that does not convert is told, as any other, but does not
// fail the YReadItem around the owner.
void YReadDispensable(const std::function<void()>& read);
