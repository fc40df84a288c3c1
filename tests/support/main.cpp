#include "base/files.h"
#include "base/program.h"

#include <QApplication>
#include <QTemporaryDir>
#include <gtest/gtest.h>

// The sanitizers ask for these at start. The web engine mismatches new and delete, and no suppression can name it. The
// others touch less fresh memory, which makes a test quicker by a third.
extern "C" const char *__asan_default_options()
{
    return "new_delete_type_mismatch=0:quarantine_size_mb=16:thread_local_quarantine_size_kb=256:max_malloc_fill_size=0"
           ":max_uar_stack_size_log=17";
}

extern "C" const char *__ubsan_default_options()
{
    return "print_stacktrace=1";
}

extern "C" const char *__lsan_default_options()
{
    return "print_suppressions=0";
}

// What the system's libraries keep for the whole run.
extern "C" const char *__lsan_default_suppressions()
{
    return "leak:libfontconfig\nleak:libQt6WebEngineCore\nleak:libudev\n";
}

// Each test runs in a process of its own, without a display and in a fresh home folder.
int main(int argc, char **argv)
{
    testing::InitGoogleTest(&argc, argv);
    if (GTEST_FLAG_GET(list_tests))
        return RUN_ALL_TESTS();

    const QTemporaryDir home;
    for (const char *const ofDesktop : { "DISPLAY", "QT_FONT_DPI", "QT_IM_MODULE", "QT_QPA_PLATFORMTHEME",
             "QT_SCALE_FACTOR", "QT_SCREEN_SCALE_FACTORS", "QT_USE_PHYSICAL_DPI" })
        qunsetenv(ofDesktop); // Or pictures get other sizes, libraries leak, and a theme wants a display.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("XDG_RUNTIME_DIR", home.path().toUtf8());
    qputenv("QTWEBENGINE_DISABLE_SANDBOX", "1"); // Containers often forbid it, and tests show only pages of their own.
    const QApplication application(argc, argv);
    Files::setHome(home.path());

    const int result = RUN_ALL_TESTS();
    Program::finish();
    return result;
}
