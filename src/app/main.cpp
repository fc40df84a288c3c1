#include "app/example/example_application.h"

int main(int argc, char **argv)
{
    return ui::run<ExampleApplication>(argc, argv);
}
