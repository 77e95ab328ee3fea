/*
 * Checks TreeObject as a sorted chain of nodes with one current node. Album fills it with Tracks
 * and counts the calls of onCurrentNodeChanged; the chain is compared through the texts it makes
 * of itself.
 */
#include "core/util/TreeObject.h"

#include <gtest/gtest.h>

namespace {

struct Track : ITreeNode<Track> {
    explicit Track(int id) : id(id) {}
    int ID() const override { return id; }
    // Gives a letter for each ten, so 10, 20 and 30 show as b, c and d.
    std::string ToStringNode() const override { return std::string(1, char('a' + id / 10)); }
    int id;
};

struct Album : TreeObject<Track> {
    explicit Album(std::initializer_list<int> ids) {
        for (int id : ids) AddNode(std::make_shared<Track>(id));
    }
    void onCurrentNodeChanged() override { ++changes; }
    int changes = 0;
};

}  // namespace

TEST(TreeObject, OrdersItsNodesHoweverTheyCome) {
    for (auto ids : {std::initializer_list<int>{30, 10, 20}, {30, 20, 10}}) {
        Album album(ids);
        // H marks the head, T the tail and the angle brackets the current node. Both orders begin
        // with 30, and the node added first stays current although others are sorted in before it.
        EXPECT_EQ(album.ToStringNodes(), "[10H:b],[20:c],<<[30T:d]>>");
        EXPECT_EQ(Album::GenerateString(album.GetNode(20)), "null << b << ###c### >> d >> null");
        EXPECT_EQ(album.NodeNumber(album.Tail()), 3);
    }
}

TEST(TreeObject, MovesItsCurrentNode) {
    Album album{10, 20, 30};
    struct Case {
        std::function<void()> move;
        int current, changes;
    };
    // The moves build on each other. Moves past either end change nothing and are not announced.
    // An unknown ID or a condition that nothing meets leads to the first node and is announced,
    // whereas MoveTo with a match moves silently.
    const Case cases[] = {
        {[&] { album.MovePrevious(); }, 10, 0},
        {[&] { album.MoveNext(); }, 20, 1},
        {[&] { album.MoveLast(); }, 30, 1},
        {[&] { album.MoveNext(); }, 30, 0},
        {[&] { album.MoveToID(5); }, 10, 1},
        {[&] { album.MoveTo([](const Track& track) { return track.id > 20; }); }, 30, 0},
        {[&] { album.MoveTo([](const Track&) { return false; }); }, 10, 1},
    };
    for (const Case& c : cases) {
        album.changes = 0;
        c.move();
        EXPECT_EQ(album.Current->id, c.current) << "case " << &c - cases;
        EXPECT_EQ(album.changes, c.changes) << "case " << &c - cases;
    }
}

TEST(TreeObject, AClearedNodeLeavesItsNeighboursBehind) {
    Album album{10, 20, 30};
    // Holds the middle node beyond Clear, which would otherwise free it.
    std::shared_ptr<Track> kept = album.ToList()[1];
    album.Clear();
    EXPECT_EQ(album.ToStringNodes(), "");
    album.AddNode(kept);
    EXPECT_EQ(album.ToStringNodes(), "<<[20H:c]>>");
    // Clear has to cut the links of the nodes too, or the old neighbours would show up here.
    EXPECT_EQ(Album::GenerateString(kept.get()), "null << ###c### >> null");
}
