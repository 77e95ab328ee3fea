#include "platform/app/Program.h"

int main(int argumentCount, char** arguments) {
    return Program::Run("0_SceneInitial", argumentCount, arguments);
}
