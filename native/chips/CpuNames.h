/*
 * Names the numbers by which the cpuinfo library tells vendors, microarchitectures and cache
 * properties. Chips.cpp casts the library's values straight to these types, so an entry can't be
 * moved or added in between without shifting those that count on from it. In UArch, SkyLake counts
 * up from P6 to 0x0010020A, and KabyLake is set to that same number, so both are written as
 * SkyLake; PalmCove goes on with 0x0010020B.
 */
#pragma once

#include "engine/core/Enum.h"

namespace Native::Cpu {

// The gaps are part of the numbering: Ampere is 17, TexasInstruments starts again at 30 and
// Marvell follows with 31. A new name belongs at the end of its run.
ENUM(Vendor, Unknown, Intel, Amd, Arm, Qualcomm, Apple, Samsung, Nvidia, Mips, Ibm, Ingenic, Via, Cavium, Broadcom, Apm,
     Huawei, Hygon, Ampere, TexasInstruments = 30, Marvell, Rdc, Dmp, Motorola, Transmeta = 50, Cyrix, Rise, Nsc, Sis,
     Nexgen, Umc, Dec);

/// A microarchitecture: designer * 0x100000 + line * 0x100 + model. Of two names for one, the first is written.
ENUM(UArch, Unknown, P5 = 0x00100100, Quark, P6 = 0x00100200, Dothan, Yonah, Conroe, Penryn, Nehalem, SandyBridge,
     IvyBridge, Haswell, Broadwell, SkyLake, KabyLake = 0x0010020A, PalmCove, SunnyCove, Willamette = 0x00100300,
     Prescott, Bonnell = 0x00100400, Saltwell, Silvermont, Airmont, Goldmont, GoldmontPlus, KnightsFerry = 0x00100500,
     KnightsCorner, KnightsLanding, KnightsHill, KnightsMill, Xscale = 0x00100600, K5 = 0x00200100, K6, K7, K8, K10,
     Bulldozer, Piledriver, Steamroller, Excavator, Zen, Zen2, Zen3, Geode = 0x00200200, Bobcat, Jaguar, Puma,
     Arm7 = 0x00300100, Arm9, Arm11, CortexA5 = 0x00300205, CortexA7 = 0x00300207, CortexA8, CortexA9,
     CortexA12 = 0x00300212, CortexA15 = 0x00300215, CortexA17 = 0x00300217, CortexA32 = 0x00300332,
     CortexA35 = 0x00300335, CortexA53 = 0x00300353, CortexA55R0, CortexA55, CortexA57 = 0x00300357,
     CortexA65 = 0x00300365, CortexA72 = 0x00300372, CortexA73, CortexA75 = 0x00300375, CortexA76,
     CortexA76AE = 0x00300376, CortexA77, CortexA78, NeoverseN1 = 0x00300400, NeoverseE1, NeoverseV1, NeoverseN2,
     CortexX1 = 0x00300501, CortexX2, CortexA510 = 0x00300551, CortexA710 = 0x00300571, Scorpion = 0x00400100, Krait,
     Kryo, Falkor, Saphira, Denver = 0x00500100, Denver2, Carmel, ExynosM1 = 0x00600100, ExynosM2, ExynosM3, ExynosM4,
     ExynosM5, MongooseM1 = 0x00600100, MongooseM2, MeerkatM3, MeerkatM4, Swift = 0x00700100, Cyclone, Typhoon, Twister,
     Hurricane, Monsoon, Mistral, Vortex, Tempest, Lightning, Thunder, Firestorm, Icestorm, Avalanche, Blizzard,
     Thunderx = 0x00800100, Thunderx2 = 0x00800200, Pj4 = 0x00900100, BrahmaB15 = 0x00A00100, BrahmaB53,
     Xgene = 0x00B00100, TaishanV110 = 0x00C00100, Dhyana = 0x01000100);

// Bits that can be joined: a cache that is both unified and inclusive has 3.
FLAGS_ENUM(CacheFlags, Unified = 1, Inclusive = 2, ComplexIndexing = 4);

}  // namespace Native::Cpu
