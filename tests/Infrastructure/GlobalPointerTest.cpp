/*
 * Puts two streams one after the other into a CGlobalPointer, checks which one it returns, and
 * counts references to see that it keeps neither.
 */
#include "Infrastructure/Threading/GlobalPointer.h"
#include "Platform/Com/Apartment.h"
#include "Platform/Com/Stream.h"

#include <doctest/doctest.h>

TEST_SUITE_BEGIN("Framework");

TEST_CASE("an interface is held for all threads until it is replaced")
{
    // Declared first, so that it is destroyed after the pointers below.
    const Com::Apartment apartment;
    const Com::Ptr<Com::IStream> first = Com::CreateMemoryStream();
    const Com::Ptr<Com::IStream> second = Com::CreateMemoryStream();
    CGlobalPointer<Com::IStream> pointer(first);
    CHECK(pointer.Get() == first);
    pointer.Set(second);
    CHECK(pointer.Get() == second);
    pointer.Reset();
    CHECK_FALSE(pointer.Get());
    // Nothing but these two pointers is left.
    CHECK((first->AddRef(), first->Release()) == 1);
    // Release returns the count that remains, so 1 stands for the local pointer alone.
    CHECK((second->AddRef(), second->Release()) == 1);
}
