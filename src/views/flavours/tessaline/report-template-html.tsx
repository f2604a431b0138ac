import { type Palette, useTheme } from '@mui/material'
import type { CSSProperties, ReactNode } from 'react'
import type { ShareableReportInput, ShareableReportView } from '#contracts/history'
import type { ViewProps } from '../../display/view-props.ts'
import { StackedColumns } from '../../history/reports/mail/eligibility.tsx'
import { cell, lineEnd, MailParts, MailText, table, useTableRules } from '../../history/reports/mail/parts.tsx'
import { isInRepairMail, RepairReturnReportTemplateHtml } from '../../history/reports/mail/repair-mail.tsx'
import { ReportTemplateHtml, sessionBlocks } from '../../history/reports/mail/report-template-html.tsx'
import { reportProps } from '../../history/reports/report.ts'
import { ShareableReport } from '../../history/reports/shareable-report.tsx'

/** Draws reports with the mails of two brands. Any other template is drawn as everywhere. */
export function TessalineReportTemplateHtml(props: ViewProps<ShareableReportView>) {
  return <ShareableReport {...props} Mail={BrandedMail} />
}

interface BrandStyle {
  header: CSSProperties
  intro: CSSProperties
  line: CSSProperties
  button: CSSProperties
  about: CSSProperties
  arrow: number
  social: CSSProperties
  socialWidth: number | string
  socialIcon: number
  footer: CSSProperties
  /** Below each paragraph. */
  footerGap: number
}

/** How the parts around a report look, by the name of the template. */
function styleOf(template: string | undefined, palette: Palette): BrandStyle | undefined {
  const { primary, text, background } = palette
  const onText = { background: text.primary, color: primary.contrastText }
  const onPaper = { background: background.paper, color: text.primary }
  const line = (width: number) => `${width}px solid ${background.default}`
  if (template === 'brisca') {
    return {
      header: { background: text.primary },
      intro: { background: '#fff', borderBottom: line(30) },
      line: { padding: '5px 30px 0' },
      button: { display: 'block', padding: '15px 0', borderRadius: 0 },
      about: { ...onText, borderBottom: line(30) },
      arrow: 50,
      social: { padding: '30px 30px 0', background: text.primary },
      socialWidth: '100%',
      socialIcon: 45,
      footer: { ...onText, padding: 30 },
      footerGap: 40,
    }
  }
  if (template === 'olvane') {
    return {
      header: { background: primary.main },
      intro: { background: background.paper, borderBottom: line(10) },
      line: {},
      button: { display: 'inline-block', padding: '15px 45px', borderRadius: 24, fontWeight: 700 },
      about: { ...onPaper, borderBottom: line(10) },
      arrow: 54,
      social: { padding: '30px 30px 0', background: background.paper },
      socialWidth: 140,
      socialIcon: 24,
      footer: { ...onPaper, padding: 30 },
      footerGap: 25,
    }
  }
  return undefined
}

/** The report between the brand's header, its introduction and its footer. */
function BrandedMail(props: ShareableReportInput) {
  const { templateName, timeline, timelineViewables, strings, icons, isPreset, presentEmail } = props
  const { images = {}, links = {}, socialNetworks = [] } = props
  const { palette } = useTheme()
  const tableRules = useTableRules()
  const [session] = timeline
  const style = styleOf(templateName, palette)
  if (!style) return <ReportTemplateHtml {...props} />
  const { intro, about, footer } = strings
  const button = { ...style.button, background: palette.primary.main, color: palette.primary.contrastText }
  const parts = [
    <table key="header" style={{ ...table, ...style.header }}>
      <tbody>
        <tr>
          <td style={{ ...cell, padding: '15px 30px', verticalAlign: 'middle' }}>
            <LinkedPicture address={links.home} picture={images.logo} name="Home" height={40} />
          </td>
          <td style={{ ...cell, padding: '15px 30px', textAlign: lineEnd(), verticalAlign: 'middle' }}>
            <LinkedPicture address={links.profile} picture={images.profileIcon} name="Profile" height={30} />
          </td>
        </tr>
      </tbody>
    </table>,
    <div key="intro" style={style.intro}>
      {images.introImage && <img src={images.introImage} alt="" style={{ display: 'block', width: '100%' }} />}
      {intro?.lines.map(line => (
        <MailText key={line} component="p" html={line} style={{ color: palette.text.secondary, ...style.line }} />
      ))}
      {intro?.button && (
        <div style={{ padding: 30, textAlign: 'center' }}>
          <MailLink address={links.learnMoreAbout} style={{ ...button, textDecoration: 'none' }}>
            <MailText component="span" html={intro.button} />
          </MailLink>
        </div>
      )}
    </div>,
    isInRepairMail(session) ? (
      <RepairReturnReportTemplateHtml
        key="report"
        {...{ timelineViewables, timeline, icons, strings, isPreset }}
        done={nothing}
        event={nothing}
      />
    ) : (
      session && (
        <MailParts
          key="report"
          parts={sessionBlocks(reportProps(props, session), tableRules)}
          style={{ color: palette.text.primary }}
          padding={() => '0 16px'}
        />
      )
    ),
    about && (
      <table key="about" style={{ ...table, ...style.about }}>
        <tbody>
          <tr>
            <td style={{ ...cell, padding: 30 }}>
              <MailText component="h2" html={about.title} />
              <MailText component="p" html={about.description} />
            </td>
            <td style={{ ...cell, padding: '30px 30px 30px 0', verticalAlign: 'middle' }}>
              <LinkedPicture address={links.arrowLink} picture={images.arrowIcon} name="More" height={style.arrow} />
            </td>
          </tr>
        </tbody>
      </table>
    ),
    <div key="networks" style={style.social}>
      <table style={{ ...table, width: style.socialWidth, margin: '0 auto', textAlign: 'center' }}>
        <tbody>
          <tr>
            {socialNetworks.map(({ url, icon }) => (
              <td key={url} style={cell}>
                <LinkedPicture address={url} picture={icon} name={url} height={style.socialIcon} />
              </td>
            ))}
          </tr>
        </tbody>
      </table>
    </div>,
    <div key="footer" style={{ ...style.footer, textAlign: 'center' }}>
      {footer?.viewInBrowser && (
        <MailLink address={links.viewEmailInBrowser} style={{ color: 'inherit', textDecoration: 'none' }}>
          <MailText component="span" html={footer.viewInBrowser} style={{ fontWeight: 700 }} />
        </MailLink>
      )}
      {footer?.lines.map(line => (
        <MailText key={line} component="p" html={line} style={{ paddingBottom: style.footerGap }} />
      ))}
      <MailText component="p" html={footer?.copyright} />
    </div>,
  ]
  return (
    <div id="generated-report" style={{ display: presentEmail ? 'block' : 'none' }}>
      {presentEmail && <StackedColumns />}
      <MailParts parts={parts} style={{ maxWidth: 540, background: palette.background.default, fontFamily: 'Arial' }} />
    </div>
  )
}

/** The report within the page answers nothing. */
const nothing = () => {}

interface MailLinkProps {
  address: string | undefined
  style?: CSSProperties
  children: ReactNode
}

function MailLink({ address, style, children }: MailLinkProps) {
  return (
    <a href={address} target="_blank" rel="noreferrer" style={style}>
      {children}
    </a>
  )
}

interface LinkedPictureProps {
  address: string | undefined
  picture: string | undefined
  name: string
  height: number
}

function LinkedPicture({ address, picture, name, height }: LinkedPictureProps) {
  if (!picture) return null
  return (
    <MailLink address={address}>
      <img src={picture} alt={name} height={height} style={{ border: 0, verticalAlign: 'middle' }} />
    </MailLink>
  )
}
