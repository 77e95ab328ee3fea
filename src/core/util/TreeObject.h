#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <string>
#include <vector>

// A node of a TreeObject. `Prev` and `Next` are its neighbours there.
template <class T>
class ITreeNode {
public:
    virtual int ID() const = 0;
    virtual std::string ToStringNode() const = 0;  // a short text for the log

    T* Prev = nullptr;
    T* Next = nullptr;

protected:
    ~ITreeNode() = default;
};

// A linked list in ascending order of ID with a current node, no tree: the quizzes of a chapter, the tracks
// of an album. It shares the nodes with whoever else keeps them; a node is in one list at a time.
template <class T>
class TreeObject {
public:
    using Node = std::shared_ptr<T>;

    TreeObject() = default;
    TreeObject(const TreeObject&) = delete;
    virtual ~TreeObject() { TreeObject::Clear(); }

    void AddNode(Node node);  // the first one added becomes the current one
    virtual void Clear();

    T* Head() const { return nodes.empty() ? nullptr : nodes.front().get(); }
    T* Tail() const { return nodes.empty() ? nullptr : nodes.back().get(); }
    int Count() const { return int(nodes.size()); }
    const std::vector<Node>& ToList() const { return nodes; }
    T* GetNode(int id) const;
    int NodeNumber(const T* node) const;  // 1 for the head; -1 when it is not here

    // At the ends these two stay where they are.
    void MoveNext() { Step(&ITreeNode<T>::Next); }
    void MovePrevious() { Step(&ITreeNode<T>::Prev); }
    void MoveFirst() { MakeCurrent(Head()); }
    void MoveLast() { MakeCurrent(Tail()); }
    void MoveToID(int id);  // or to the first node when there is none
    // The same for the first node that fits, but only the way to the head counts as a change.
    void MoveTo(const std::function<bool(const T&)>& fits);

    std::string ToStringNodes() const;                 // [1H:a],<<[2:b]>>,[3T:c]
    static std::string GenerateString(const T* node);  // null << a << ###b### >> c >> null

    T* Current = nullptr;

protected:
    virtual void onCurrentNodeChanged() {}

private:
    void MakeCurrent(T* node) {
        Current = node;
        onCurrentNodeChanged();
    }
    void Step(T* ITreeNode<T>::*neighbour) {
        if (Current && Current->*neighbour) MakeCurrent(Current->*neighbour);
    }
    T* First(const std::function<bool(const T&)>& fits) const;
    std::string ToStringItem(const T& node) const;

    std::vector<Node> nodes;
};

// ---- The list

template <class T>
void TreeObject<T>::AddNode(Node node) {
    if (!node) return;
    auto next = std::lower_bound(nodes.begin(), nodes.end(), node->ID(),
                                 [](const Node& each, int id) { return each->ID() < id; });
    if (next != nodes.end() && *next == node) return;
    node->Prev = next == nodes.begin() ? nullptr : next[-1].get();
    node->Next = next == nodes.end() ? nullptr : next->get();
    if (node->Prev) node->Prev->Next = node.get();
    if (node->Next) node->Next->Prev = node.get();
    if (!Current) Current = node.get();
    nodes.insert(next, std::move(node));
}

template <class T>
void TreeObject<T>::Clear() {
    for (const Node& node : nodes) node->Prev = node->Next = nullptr;
    nodes.clear();
    Current = nullptr;
}

template <class T>
T* TreeObject<T>::GetNode(int id) const {
    return First([id](const T& node) { return node.ID() == id; });
}

template <class T>
T* TreeObject<T>::First(const std::function<bool(const T&)>& fits) const {
    auto found = std::find_if(nodes.begin(), nodes.end(), [&](const Node& node) { return fits(*node); });
    return found == nodes.end() ? nullptr : found->get();
}

template <class T>
int TreeObject<T>::NodeNumber(const T* wanted) const {
    auto found =
        std::find_if(nodes.begin(), nodes.end(), [&](const Node& node) { return node.get() == wanted; });
    return found == nodes.end() ? -1 : int(found - nodes.begin()) + 1;
}

// ---- The current node

template <class T>
void TreeObject<T>::MoveToID(int id) {
    T* node = GetNode(id);
    MakeCurrent(node ? node : Head());
}

template <class T>
void TreeObject<T>::MoveTo(const std::function<bool(const T&)>& fits) {
    if (T* node = First(fits))
        Current = node;
    else
        MoveFirst();
}

// ---- Texts for the log

template <class T>
std::string TreeObject<T>::ToStringNodes() const {
    std::string text;
    for (const Node& node : nodes) text += (text.empty() ? "" : ",") + ToStringItem(*node);
    return text;
}

template <class T>
std::string TreeObject<T>::ToStringItem(const T& node) const {
    std::string mark = &node == Head() ? "H" : &node == Tail() ? "T" : "";
    std::string item = "[" + std::to_string(node.ID()) + mark + ":" + node.ToStringNode() + "]";
    return &node == Current ? "<<" + item + ">>" : item;
}

template <class T>
std::string TreeObject<T>::GenerateString(const T* node) {
    if (!node) return "null";
    std::string text = "###" + node->ToStringNode() + "###";
    for (const T* before = node->Prev; before; before = before->Prev)
        text = before->ToStringNode() + " << " + text;
    for (const T* after = node->Next; after; after = after->Next) text += " >> " + after->ToStringNode();
    return "null << " + text + " >> null";
}
