#define DOCTEST_CONFIG_IMPLEMENT
#include <doctest/doctest.h>

#include "Platform/Com/Apartment.h"

#include <QApplication>

int main(int argc, char** argv)
{
    // No display, and the same look on every machine.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const Com::Apartment apartment;
    const QApplication application(argc, argv);
    return doctest::Context(argc, argv).run();
}
