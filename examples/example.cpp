#include "platform/core/YObject.h"

int main() { ReleaseMemory(GetMemory(1)); }
