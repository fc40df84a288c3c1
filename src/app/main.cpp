/*
 * Starts the UI with the program's delegate and returns its result as exit code.
 */
#include "app/app_delegate.h"

int main(int argc, char **argv)
{
    return ui::run<vlDemoAppDelegate>(argc, argv);
}
