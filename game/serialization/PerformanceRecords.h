#pragma once

#include "engine/json/JsonRecord.h"
#include "game/util/Namespaces.h"

namespace Corvane::Enterprise {

/// Statistics of a measured time, in milliseconds. Alone, those of a transition.
struct PerformanceData {
  MEMBER_ENUM(BTEnum, Release, Production, Development);

  BTEnum BTValue = BTEnum::Release;  // the build type; written, but never read back
  double A = 0;                      // average
  int64_t SC = 0;                    // number of samples
  double M = 0;                      // median
  double HLc30 = 0;                  // per cent of samples more than 30 % above the average
  double HLc70 = 0;                  // per cent of samples more than 70 % above the average
  double SD = 0;                     // standard deviation
  Text QS;                           // quality setting
  Text OV;                           // operating system
  Text BN;                           // application version
  Text DM;                           // device model

  Text GetBT() const { return ToString(BTValue); }

  template <class Json>
  void Members(Json& json) {
    json.WriteOnly("bT", GetBT());
    json("a", A)("sC", SC)("m", M)("hLc30", HLc30)("hLc70", HLc70)("sD", SD)("qS", QS)("oV", OV)("bN", BN)("dM", DM);
  }
};

/// How long the application took to load.
struct AppLoadingPerformanceData : PerformanceData {
  bool IFl = false;  // in the first session

  template <class Json>
  void Members(Json& json) {
    PerformanceData::Members(json);
    json("iFl", IFl);
  }
};

/// The frames and the memory of one screen.
struct StatePerformanceData : PerformanceData {
  int64_t RSs = 0;  // most real memory, in MiB
  int64_t VSs = 0;  // most virtual memory, in MiB; -1 unknown
  int64_t SFm = 0;  // least free memory of the system, in MiB
  int64_t SWi = 0;  // swap-in rate over 1024; -1 unknown

  template <class Json>
  void Members(Json& json) {
    PerformanceData::Members(json);
    json("rSs", RSs)("vSs", VSs)("sFm", SFm)("sWi", SWi);
  }
};

/// One processor core.
struct ProcessorInfoData {
  Text PUa;         // micro-architecture
  int64_t PMi = 0;  // main identification register
  int64_t PMf = 0;  // highest frequency
  int64_t PCo = 0;  // core id
  int64_t PCl = 0;  // cluster id

  template <class Json>
  void Members(Json& json) {
    json("pUa", PUa)("pMi", PMi)("pMf", PMf)("pCo", PCo)("pCl", PCl);
  }
};

/// The device, reported once for each installation.
struct DeviceInfoData {
  Text DM;           // model
  int64_t SW = 0;    // screen width in pixels
  int64_t SH = 0;    // screen height in pixels
  double SDp = 0;    // dots per inch
  Text PT;           // processor type
  int64_t PC = 0;    // number of cores
  int64_t PF = 0;    // processor frequency
  int64_t SMs = 0;   // system memory
  Text GDn;          // graphics device: name
  Text GDv;          // version
  Text GDt;          // type
  int64_t GMs = 0;   // memory
  bool GMt = false;  // draws on several threads
  int64_t GSl = 0;   // shader level
  int64_t MTs = 0;   // largest texture
  bool SI = false;   // supports instancing
  int64_t WS = 0;    // word size
  Text SOc;          // system on chip
  List<Shared<ProcessorInfoData>> PA = nullptr;
  Text GLe;  // OpenGL extensions

  template <class Json>
  void Members(Json& json) {
    json("dM", DM)("sW", SW)("sH", SH)("sDp", SDp)("pT", PT)("pC", PC)("pF", PF)("sMs", SMs)("gDn", GDn)("gDv", GDv);
    json("gDt", GDt)("gMs", GMs)("gMt", GMt)("gSl", GSl)("mTs", MTs)("sI", SI)("wS", WS)("sOc", SOc)("pA", PA);
    json("gLe", GLe);
  }
};

}  // namespace Corvane::Enterprise
