#pragma once

#include <map>
#include <set>

#include "dialogue/runtime/KD.h"

// Plays the active dialogue through every option, branch and jump. There is no scene: it leads on as the
// scene's receivers would.
class DialogueWalker : public RefTarget {
public:
    DialogueWalker();

    std::set<int> met;                  // the IDs of all lines and actions that players can come to
    std::set<int> FindEndless() const;  // lines from which no way leads to an end

private:
    static constexpr int End = -1;
    void PlayFrom(int id);
    void Leave(int id);
    void GoOn();
    void Reach(int id);
    void OnActionNode(int id);
    void OnNodeChange(KD::NodeDataPtr data);

    std::vector<int> open;                 // still to be played
    std::map<int, std::set<int>> leadsTo;  // from line to line
    int from = End;                        // End: nobody listens
    KD::NodeDataPtr left;                  // the record that is shown when the walk goes on
    bool hasArrived = false;
};
