/*
 * Points the online services at a local server, then runs the first scene.
 */
#include "platform/app/Program.h"
#include "platform/services/Services.h"

int main(int argumentCount, char** arguments) {
    Services::UseOnlineServices("http://127.0.0.1:8377/world");  // the server that ./play starts
    return Program::Run("0_SceneInitial", argumentCount, arguments);
}
