#pragma once

// FOR_EACH(M, a, b, c) writes M(a) M(b) M(c), for up to 300 elements.
#define FOR_EACH(M, ...) __VA_OPT__(FE_EXPAND(FE_STEP(M, __VA_ARGS__)))
#define FE_STEP(M, first, ...) M(first) __VA_OPT__(FE_AGAIN FE_PARENS(M, __VA_ARGS__))
#define FE_AGAIN() FE_STEP
#define FE_PARENS ()
#define FE_EXPAND(...) FE_E1(FE_E1(FE_E1(FE_E1(__VA_ARGS__))))
#define FE_E1(...) FE_E2(FE_E2(FE_E2(FE_E2(__VA_ARGS__))))
#define FE_E2(...) FE_E3(FE_E3(FE_E3(FE_E3(__VA_ARGS__))))
#define FE_E3(...) FE_E4(FE_E4(FE_E4(FE_E4(__VA_ARGS__))))
#define FE_E4(...) __VA_ARGS__
