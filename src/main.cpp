#include "platform/app/Program.h"

int main(int argumentCount, char** arguments) {
    return Program::Run("FirstScene", argumentCount, arguments);
}
