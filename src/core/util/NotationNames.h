/*
 * Holds two parallel tables of names, short and long, for the powers of a thousand. Code that
 * shows a number turns its count of thousands into an index, and code that reads one turns the
 * index of the name back into a power, so the position of an entry is its meaning. An entry added
 * or removed anywhere but at the end changes the value of those behind it, and texts written
 * before would read back as other numbers. The last index is 101, for 10^306; a finite double
 * stays below 1.8 * 10^308, so the tables reach as far as it does.
 */
#pragma once

#include <iterator>

// How large numbers are named: entry i stands for 10^(3 * (i + 1)).
// clang-format off
constexpr const char* shortNotations[] = {
    "K", "M", "B", "T", "QD", "QT", "SX", "ST", "OT", "NL", "DL", "UL", "DDL", "TDL", "QTL", "QDL", "SXL",
    "STL", "OTL", "NDL", "VG", "UVG", "DVG", "TVG", "QAVG", "QIVG", "SXVG", "SPVG", "OCVG", "NOVG", "TG",
    "UTG", "DTG", "TTG", "QATG", "QITG", "SXTG", "SPTG", "OCTG", "NOTG", "QAG", "UQAG", "DQAG", "TQAG",
    "QAQAG", "QIQAG", "SXQAG", "SPQAG", "OCQAG", "NOQAG", "QIG", "UQIG", "DQIG", "TQIG", "QAQIG", "QIQIG",
    "SXQIG", "SPQIG", "OCQIG", "NOQIG", "SXG", "USXG", "DSXG", "TSXG", "QASXG", "QISXG", "SXSXG", "SPSXG",
    "OCSXG", "NOSXG", "SPG", "USPG", "DSPG", "TSPG", "QASPG", "QISPG", "SXSPG", "SPSPG", "OCSPG", "NOSPG",
    "OCG", "UOCG", "DOCG", "TOCG", "QAOCG", "QIOCG", "SXOCG", "SPOCG", "OCOCG", "NOOCG", "NOG", "UNOG",
    "DNOG", "TNOG", "QANOG", "QINOG", "SXNOG", "SPNOG", "OCNOG", "NONOG", "C", "UC"};
// Runs in step with shortNotations: the same index must name the same power, as index 1 does with
// "M" and "Million" for 10^6 and index 100 with "C" and "Centillion" for 10^303. The assertion
// behind this table compares only the two lengths. It stops the build when one table alone gains
// an entry, but lets two swapped names pass.
constexpr const char* longNotations[] = {
    "Thousand", "Million", "Billion", "Trillion", "Quadrillion", "Quintillion", "Sextillion",
    "Septillion", "Octillion", "Nonillion", "Decillion", "Undecillion", "Duodecillion", "Tredecillion",
    "Quattuordecillion", "Quindecillion", "Sexdecillion", "Septendecillion", "Octodecillion",
    "Novemdecillion", "Vigintillion", "Unvigintillion", "Duovigintillion", "Trevigintillion",
    "Quattuorvigintillion", "Quinvigintillion", "Sexvigintillion", "Septenvigintillion",
    "Octovigintillion", "Novemvigintillion", "Trigintillion", "Untrigintillion", "Duotrigintillion",
    "Trestrigintillion", "Quattuortrigintillion", "Quinquatrigintillion", "Sextrigintillion",
    "Septentrigintillion", "Octotrigintillion", "Noventrigintillion", "Quadragintillion",
    "Unquadragintillion", "Duoquadragintillion", "Tresquadragintillion", "Quattuorquadragintillion",
    "Quinquaquadragintillion", "Sexquadragintillion", "Septenquadragintillion", "Octoquadragintillion",
    "Novemquadragintillion", "Quinquagintillion", "Unquinquagintillion", "Duoquinquagintillion",
    "Trequinquagintillion", "Quattuorquinquagintillion", "Quinquinquagintillion", "Sexquinquagintillion",
    "Septenquinquagintillion", "Octoquinquagintillion", "Novemquinquagintillion", "Sexagintillion",
    "Unsexagintillion", "Duosexagintillion", "Tresexagintillion", "Quattuorsexagintillion",
    "Quinsexagintillion", "Sexsexagintillion", "Septensexagintillion", "Octosexagintillion",
    "Novemsexagintillion", "Septuagintillion", "Unseptuagintillion", "Duoseptuagintillion",
    "Treseptuagintillion", "Quattuorseptuagintillion", "Quinseptuagintillion", "Sexseptuagintillion",
    "Septenseptuagintillion", "Octoseptuagintillion", "Novemseptuagintillion", "Octogintillion",
    "Unoctogintillion", "Duooctogintillion", "Treoctogintillion", "Quattuoroctogintillion",
    "Quinoctogintillion", "Sexoctogintillion", "Septenoctogintillion", "Octooctogintillion",
    "Novemoctogintillion", "Nonagintillion", "Unnonagintillion", "Duononagintillion", "Trenonagintillion",
    "Quattuornonagintillion", "Quinnonagintillion", "Sexnonagintillion", "Septennonagintillion",
    "Octononagintillion", "Novemnonagintillion", "Centillion", "Uncentillion"};
// clang-format on
static_assert(std::size(shortNotations) == std::size(longNotations));
