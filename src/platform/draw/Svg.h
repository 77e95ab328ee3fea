#pragma once

#include <map>
#include <string>
#include <string_view>

#include "platform/base/Vector.h"
#include "platform/draw/Texture.h"

class Hash;

// An SVG file reduced to what the drawing library understands: elements with their attributes, in plain form.
// It would stumble over anything else, and draw clips and masks as if they were part of the picture.
struct Svg {
    static Svg Read(std::string_view file);  // throws with the line when it is damaged

    int width = 0, height = 0;        // as authored
    std::vector<float> borderWidths;  // data-border: left, bottom, right, top, or nothing
    bool isSoft = false;              // data-soft: looks the same when it is enlarged

    void AddTo(Hash& hash) const;  // all that decides what it looks like

    enum class Priority { Foreground, Background };  // the latter leaves half of the cores to the frames
    Pixels Draw(int pixelWidth, int pixelHeight, Priority priority = Priority::Foreground) const;

private:
    friend class SvgReader;
    void ReadSize(std::map<std::string, std::string, std::less<>>& root);
    void DrawRows(Pixels& to, int from, int end) const;

    std::string text;
    Rect view;  // the part of its plane that is shown; y down
};
