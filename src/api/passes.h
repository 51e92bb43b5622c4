#pragma once
// The server's IDs for the different passes.

enum class CPassInfo { Quest = 4, GrowthFund = 6, Pyramid = 7, NewTask = 8, Halloween = 10 };
