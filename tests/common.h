// Every test sees this first.
#pragma once
#include "../src/standard.h"
#include <gtest/gtest.h>
#include "support/Print.h"
